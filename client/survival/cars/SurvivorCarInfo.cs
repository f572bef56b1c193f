namespace Ironveil.Client;

/// <summary>
/// The server's data about a vehicle. Changes are displayed on the vehicle and on the dashboard of its driver.
/// </summary>
public class SurvivorCarInfo
{
    /// <summary>Its id in messages, which also determines its spawn point.</summary>
    public int pos;

    /// <summary>The kind is in <see cref="id"/>.</summary>
    [Unused] public byte type;

    /// <summary>The kind of vehicle in the table of cars.</summary>
    public ushort id;

    /// <summary>The name of its template, and of the weapon that it counts as.</summary>
    public string name = "";
    public int maxHp, hp;
    public int maxoil, oil;

    /// <summary>The maximum speed, shown at the end of the speedometer.</summary>
    public int maxSpeed;

    /// <summary>Two values for the armour. The client doesn't use them.</summary>
    public int defence, pdefence;

    /// <summary>The vehicle in the scene.</summary>
    public SurvivorCar? _Mine;

    /// <summary>False once the vehicle is a wreck.</summary>
    public bool isLive = true;

    public static SurvivorCarInfo Read(Packet packet)
    {
        var record = new SurvivorCarInfo();
        packet.Read(out record.pos);
        packet.Read(out record.type);
        packet.Read(out record.id);
        packet.Read(out record.name);
        packet.Read(out record.hp);
        packet.Read(out record.oil);
        packet.Read(out record.maxSpeed);
        packet.Read(out record.defence);
        packet.Read(out record.pdefence);
        record.maxHp = record.hp;
        record.maxoil = record.oil;
        return record;
    }

    /// <summary>Sets the vehicle in the scene, and displays the data on it.</summary>
    public void GetMyCar(SurvivorCar car)
    {
        _Mine = car;
        ShowUI();
    }

    public void ShowUI()
    {
        ChangeHP(hp);
        ChangeOil(oil);
    }

    public void ChangeHP(int hp)
    {
        this.hp = hp;
        if (isIngameUICheck())
            Survivor_DriveUI.Current!.ChangeHpBar(hp, maxHp);

        _Mine.OrNull()?.Show_Damage(PercentOfHp());
        isLive &= hp > 0;
    }

    public void ChangeOil(int oil)
    {
        this.oil = oil;
        if (isIngameUICheck())
            Survivor_DriveUI.Current!.ChangeOilBar(oil, maxoil);
    }

    public void ChangeDefence(int defence, int pdefence)
    {
        this.defence = defence;
        this.pdefence = pdefence;
    }

    /// <summary>Uses one unit of fuel.</summary>
    public void UseOil() => ChangeOil(Math.Max(0, oil - 1));

    public bool isHaveOil() => oil > 0;

    public float PercentOfHp() => 100f * hp / maxHp;

    /// <summary>Whether the dashboard shows this vehicle.</summary>
    public bool isIngameUICheck() =>
        _Mine.OrNull() is { IsOwn: true } && Survivor_DriveUI.Current is { Owner.Active: true };
}
