global using Ironveil.Engine;
