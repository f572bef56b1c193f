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
        NameText.Value = (type.Cell(id, "NAME") ?? "")
            .Replace(type.ToString().ToUpperInvariant(), "")
            .Trim()
            .ToUpperInvariant();
        GainNameText.Value = UIBase.GetLanguageText(CSVManager.ToInt(type.Cell(id, "INFORMATION")));
        Gauge.FillAmount = type.IsOwned(id) ? 1 : 0;

        // Show it above the row if there is no space below.
        var own = (UiRect)Transform;
        var room = (UiRect)Transform.Parent!;
        var half = own.Size / 2;
        var below = room.FromScreen(row.ToScreen(new Vector2(0, row.MinY + Overlap - half.Y)));
        var place = below.Y - half.Y >= room.MinY
            ? below
            : room.FromScreen(row.ToScreen(new Vector2(0, row.MaxY - Overlap + half.Y)));
        own.LocalPosition = new Vector3(Math.Clamp(place.X, room.MinX + half.X, room.MaxX - half.X), place.Y, 0);
    }
}
