global using Ironveil.Engine;
global using SurvivorItemType = Ironveil.Client.SurvivorItem.SurvivorItemType;
