global using Ironveil.Client;
global using Ironveil.Engine;
global using SurvivorItemType = Ironveil.Client.SurvivorItem.SurvivorItemType;
