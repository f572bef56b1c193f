global using Ironveil.Client;
global using Ironveil.Engine;
