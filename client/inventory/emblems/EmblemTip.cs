using System.Numerics;

namespace Ironveil.Client;

/// <summary>The boxes below a row, with the name of an emblem or title and how to earn it.</summary>
public sealed class EmblemTip : Component
{
    /// <summary>How far it overlaps the row.</summary>
    const float Overlap = 24;

    public Text NameText = null!;
    public Text GainNameText = null!;
    public Image Gauge = null!;

    /// <summary>The displayed id.</summary>
    [NotStored] public int id;

    public void ShowMiniItems(EmblemType type, int id, UiRect row)
    {
        this.id = id;
        Owner.SetActive(true);
        // The names of emblems in the table end with EMBLEM, which is left out here.
        NameText.Value = (type.Cell(id, "NAME") ?? "")
            .Replace(type.ToString().ToUpperInvariant(), "")
            .Trim()
            .ToUpperInvariant();
        GainNameText.Value = UIBase.GetLanguageText(CSVManager.ToInt(type.Cell(id, "INFORMATION")));
        Gauge.FillAmount = type.IsOwned(id) ? 1 : 0;

        // Show it above the row if there is no space below.
        var tip = (UiRect)Transform;
        var area = (UiRect)Transform.Parent!;
        var halfSize = tip.Size / 2;
        var below = area.FromScreen(row.ToScreen(new Vector2(0, row.MinY + Overlap - halfSize.Y)));
        var position = below.Y - halfSize.Y >= area.MinY
            ? below
            : area.FromScreen(row.ToScreen(new Vector2(0, row.MaxY - Overlap + halfSize.Y)));
        var x = Math.Clamp(position.X, area.MinX + halfSize.X, area.MaxX - halfSize.X);
        tip.LocalPosition = new Vector3(x, position.Y, 0);
    }
}
