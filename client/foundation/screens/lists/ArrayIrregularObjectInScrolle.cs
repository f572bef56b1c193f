using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>Stacks rows of different heights and fits the height of the content to them.</summary>
public sealed class ArrayIrregularObjectInScrolle : Component
{
    /// <summary>Moves the first row. No template sets this at the moment.</summary>
    public Vector3 startPosition;

    /// <summary>Its y value is the gap between rows.</summary>
    public Vector2 spacing;

    [NotStored] public List<UiRect> Arraylist = [];
    [NotStored, Unused] public UiRect? Scrollecontents;

    /// <summary>Takes the rows of a list, and positions them in the next frame.</summary>
    public void GetListorArray(List<UiRect> objects, UiRect content)
    {
        Arraylist = objects;
        Scrollecontents = content;
        StartRoutine(Stack(content));
    }

    /// <summary>Destroys all rows.</summary>
    public void removeItems()
    {
        foreach (var row in Arraylist)
            SceneObject.Destroy(row.Owner);

        Arraylist.Clear();
    }

    IEnumerator Stack(UiRect content)
    {
        // By then the rows have their final sizes.
        yield return null;
        content.Height = Arraylist.Sum(row => row.Height + spacing.Y);
        UiRect? above = null;
        foreach (var row in Arraylist)
        {
            row.LocalScale = Vector3.One;
            row.LocalPosition = above is null
                ? startPosition + new Vector3(row.Width / 2, -row.Height / 2, 0)
                : new Vector3(row.Width / 2, above.LocalPosition.Y - (above.Height + row.Height) / 2 - spacing.Y, 0);
            above = row;
        }
    }
}
