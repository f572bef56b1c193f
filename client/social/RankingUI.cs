/*
 * Adds no members to UIBase, so opening and closing are inherited.
 */
namespace Ironveil.Client;

[Later]
public class RankingUI : UIBase;
