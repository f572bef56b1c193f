global using Ironveil.Client;
global using Ironveil.Engine;
global using static Ironveil.Client.GameServer_Client_IngameRenewal;
global using static Ironveil.Client.GameServer_Client_PlatformLogin;
global using static Ironveil.Client.GameServer_Client_ProtocolList;
global using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
global using static Ironveil.Client.IngameProtocol;
global using static Ironveil.Client.SessionServer_Client_ProtocolList;
global using static Ironveil.Tools.Bench;
