using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// How the cars handle, without a match. <c>KX_DriveMinutes=60</c> makes the random drives that long.
/// </summary>
public class DrivingTests : MatchFixture
{
    /// <summary>The distance from a car's origin to the road, in metres.</summary>
    const float Height = 1.3f;

    static readonly string[] Names = ["Buggy", "Pickup", "Van"];

    readonly Random random = new(1);

    public static TheoryData<string> Kinds => [.. Names];

    /// <summary>Controls a car as its driver's client does.</summary>
    sealed class Driver : Component
    {
        /// <summary>From -1, which is backwards or left, to 1.</summary>
        public float Motor, Steering;

        public bool Brakes;

        public SimpleCarController Car => Get<SimpleCarController>()!;

        /// <summary>The speed forwards, in metres per second.</summary>
        public float Speed => Vector3.Dot(Car.m_rigidbody.Velocity, Transform.Forward);

        /// <summary>The angle in degrees by which the car is tilted.</summary>
        public float Lean => Angles.Degrees(MathF.Acos(Math.Clamp(Transform.Up.Y, -1, 1)));

        /// <summary>The angle in degrees between where the car points and where it moves.</summary>
        public float Slide =>
            Angles.Degrees(MathF.Atan2(MathF.Abs(Vector3.Dot(Car.m_rigidbody.Velocity, Transform.Right)),
                MathF.Abs(Speed) + 1));

        protected internal override void EveryFrame()
        {
            Car.CarMove(Car.maxMotorTorque * Motor, Car.maxSteeringAngle * Steering);
            Car.BrakeCar(Brakes ? 300 : 0);
        }

        protected internal override void EveryStep() => Car.AddDowbForceBySpeed();
    }

    static Driver PlaceCar(string kind, Vector3 at = default, Vector3 turn = default)
    {
        var car = SceneObject.Copy(Assets.Load<SceneObject>("SurvivorCar/" + kind)!).Get<SimpleCarController>()!;
        car.Enabled = false;
        car.Transform.Position = at + Vector3.UnitY * (Height + 0.2f);
        car.Transform.Euler = turn;
        return car.Add<Driver>();
    }

    /// <param name="top">The centre of the top face.</param>
    static void AddBlock(Vector3 top, Vector3 size, float pitch = 0)
    {
        var block = SceneObject.Create("Block").Add<BoxCollider>();
        block.Owner.Layer = Layers.NumberOf("Ground");
        block.Transform.Position = top;
        block.Transform.Euler = new Vector3(pitch, 0, 0);
        block.Size = size;
        block.Centre = new Vector3(0, -size.Y / 2, 0);
    }

    static void AddRoad(float pitch = 0) => AddBlock(default, new Vector3(2000, 4, 2000), pitch);

    /// <summary>Runs this long and returns the highest value of a figure.</summary>
    float Highest(Func<float> figure, double seconds)
    {
        var highest = float.MinValue;
        Host.RunUntil(() =>
        {
            highest = MathF.Max(highest, figure());
            return false;
        }, seconds);
        return highest;
    }

    [Theory]
    [InlineData(30, 25.98f, 35.31f)]
    [InlineData(-30, -35.31f, -25.98f)]
    [InlineData(0, 0, 0)]
    public void The_inner_wheel_steers_more(float steering, float left, float right)
    {
        // The car measures the distances between its wheels, and finds their models.
        var car = PlaceCar("Pickup").Car;
        var front = car.axleInfos[0];
        var back = car.axleInfos[1];
        Assert.Equal(1.76f, front.WheelDistance, 0.005f);
        Assert.Equal(2.92f, car.FirstLastDistance, 0.005f);
        Assert.Equal("WheelCylinderR0", front.Right_Mesh!.Name);
        Assert.Equal("WheelCylinderL1", back.Left_Mesh!.Name);

        // Only the back wheels are driven here. Both front wheels drive around the same centre, so the tangents of
        // their angles are 2.5 / (2.5 / tan 30° ± 1.6 / 2), with minus for the inner wheel.
        const float torque = 70;
        front.WheelDistance = 1.6f;
        car.FirstLastDistance = 2.5f;
        front.motor = false;

        car.CarMove(torque, steering);

        Assert.Equal(left, front.leftWheel.SteerAngle, 0.01f);
        Assert.Equal(right, front.rightWheel.SteerAngle, 0.01f);
        Assert.Equal(0, back.leftWheel.SteerAngle);
        Assert.Equal(0, front.leftWheel.MotorTorque);
        Assert.Equal(torque, back.rightWheel.MotorTorque);
    }

    [Fact]
    public void The_camera_stays_behind_the_vehicle_and_never_tilts_with_it()
    {
        var car = PlaceCar("Pickup", new Vector3(5, -1.5f, 7), new Vector3(0, 90, 20)).Car;
        var camera = SceneObject.Create("Camera").Add<Camera>();
        car.GetCamera(camera);
        Host.Step();
        car.Transform.Euler = new Vector3(0, 180, 20);
        car.CameraRootSpeed = 100;

        car.CarmeraWork();

        // The car points south, so the camera is north of it.
        var place = car.Transform.Position + new Vector3(0, car.CameraHeight, car.CameraBackLength);
        Assert.Equal(0, Vector3.Distance(place, camera.Transform.Position), 0.001f);
        var angles = new Vector3(car.CameraXAngel, 180, 0);
        Assert.Equal(0, Vector3.Distance(angles, camera.Transform.Euler), 0.01f);
    }

    /// <param name="width">The width of the obstacle in metres.</param>
    /// <param name="top">Its height above the road. The camera is about four metres above it.</param>
    [Theory]
    [InlineData("a house", 20, 8, true)]
    [InlineData("a platform below the camera", 20, 3, true)]
    [InlineData("a pole", 0.5f, 8, false)]
    [InlineData("a kerb", 20, 0.5f, false)]
    public void The_camera_comes_closer_if_a_wall_hides_the_vehicle(string obstacle, float width, float top, bool hides)
    {
        AddRoad();
        var car = PlaceCar("Pickup").Car;
        var camera = SceneObject.Create("Camera").Add<Camera>();
        car.GetCamera(camera);
        void Follow(double seconds) => Highest(() =>
        {
            car.CarmeraWork();
            return 0;
        }, seconds);
        Follow(0.1);
        Assert.Equal(-car.CameraBackLength, camera.Transform.Position.Z, 0.1f);

        // Its front is four metres behind the middle of the vehicle.
        AddBlock(new Vector3(0, top, -9), new Vector3(width, top, 10));
        Follow(0.5);
        var distance = -camera.Transform.Position.Z;
        Assert.True(hides ? distance is > 2 and < 4 : distance > car.CameraBackLength - 0.1f,
            $"{obstacle}: {distance}");

        // Behind the obstacle, the camera takes its usual place again.
        car.Transform.Position += new Vector3(0, 0, 30);
        Follow(3);
        Assert.Equal(30 - car.CameraBackLength, camera.Transform.Position.Z, 0.1f);
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void The_camera_glides_below_a_low_ceiling_and_out_again(string kind)
    {
        const float height = 3.7f, length = 40, speed = 10;
        AddRoad();
        AddBlock(new Vector3(0, height + 0.3f, 0), new Vector3(60, 0.3f, length));
        var driver = PlaceCar(kind, new Vector3(0, 0, -length));
        driver.Enabled = false;
        var car = driver.Car;
        var camera = SceneObject.Create("Camera").Add<Camera>();
        car.GetCamera(camera);
        Host.Step();
        car.CarmeraWork();
        var offset = camera.Transform.Position - car.Transform.Position;
        var fastest = Highest(() =>
        {
            car.Transform.Position = new Vector3(0, Height, car.Transform.Position.Z + speed * Clock.Delta);
            car.CarmeraWork();
            var isBelow = MathF.Abs(camera.Transform.Position.Z) < length / 2;
            Assert.True(!isBelow || camera.Transform.Position.Y < height, $"the camera is at {camera.Transform.Position}");
            var previous = offset;
            offset = camera.Transform.Position - car.Transform.Position;
            return Vector3.Distance(previous, offset) / Clock.Delta;
        }, 2 * length / speed + 3);
        Assert.InRange(fastest, 1, 15);
        Assert.Equal(car.CameraHeight, offset.Y, 0.1f);
        Assert.Equal(-car.CameraBackLength, offset.Z, 0.1f);
    }

    /// <summary>The force points to the underside of a tilted car, but not upwards if it lies on its roof.</summary>
    [Theory]
    [InlineData(30, 0.5f, -0.866f)]
    [InlineData(180, 0, -1)]
    public void Speed_presses_a_vehicle_onto_the_road_and_never_lifts_it(float roll, float x, float y)
    {
        var car = PlaceCar("Van", turn: new Vector3(0, 0, roll)).Car;
        car.m_rigidbody.Velocity = new Vector3(0, 0, 20);
        car.AddDowbForceBySpeed();
        // The car's DownForce of 1000 times its speed.
        const float force = 20000;
        Assert.Equal(0, Vector3.Distance(new Vector3(x, y, 0) * force, car.m_rigidbody.Force), 5f);
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_vehicle_accelerates_steers_and_brakes(string kind)
    {
        // Without a driver, the car stands still.
        AddRoad();
        var driver = PlaceCar(kind);
        driver.Enabled = false;
        Host.Run(3);
        Assert.Equal(Height, driver.Transform.Position.Y, 0.02f);
        Assert.Equal(Vector3.Zero, driver.Car.m_rigidbody.Velocity);

        // The wheels turn as fast as the car moves.
        driver.Enabled = true;
        driver.Motor = 1;
        Host.Run(3);
        Assert.InRange(driver.Speed, 14, 24);
        var turnsPerSecond = driver.Car.gerCarRpm() / 60;
        var wheelLength = MathF.Tau * driver.Car.axleInfos[0].leftWheel.Radius;
        Assert.Equal(driver.Speed, turnsPerSecond * wheelLength, 0.5f);
        Host.Run(9);
        Assert.InRange(driver.Speed, 30, 45);

        driver.Steering = 1;
        Host.Run(2);
        Assert.InRange(driver.Transform.Euler.Y, 40, 120);

        // A sudden turn to the other side neither makes the car slide much nor tip over.
        driver.Steering = -1;
        Assert.InRange(Highest(() => MathF.Max(driver.Slide, driver.Lean), 3), 1, 20);

        // It stops within three and a half seconds.
        driver.Motor = 0;
        driver.Steering = 0;
        driver.Brakes = true;
        Assert.True(Host.RunUntil(() => driver.Car.m_rigidbody.Velocity.Length() < 0.1f, 3.5));
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_vehicle_can_stand_on_and_climb_a_dune(string kind)
    {
        const float slope = -28;
        AddRoad(slope);
        var driver = PlaceCar(kind, turn: new Vector3(slope, 0, 0));
        driver.Enabled = false;
        Host.Run(3);
        var parked = driver.Transform.Position;
        Host.Run(10);
        Assert.Equal(0, Vector3.Distance(parked, driver.Transform.Position), 0.02f);

        driver.Enabled = true;
        driver.Motor = 1;
        Host.Run(4);
        Assert.InRange(driver.Transform.Position.Y - parked.Y, 5, 20);
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_kerb_does_not_flip_a_vehicle(string kind)
    {
        AddRoad();
        // The kerb is 30 cm high, and 60 metres to the north. The cars reach it at different speeds and angles.
        AddBlock(new Vector3(0, 0.3f, 260), new Vector3(2000, 1, 400));
        foreach (var (from, yaw) in new[] { (54, 0), (0, 0), (30, 45), (45, 80) })
        {
            var driver = PlaceCar(kind, new Vector3(0, 0, from), new Vector3(0, yaw, 0));
            driver.Motor = 1;
            Assert.InRange(Highest(() => driver.Lean, 8), 0, 20);
            Assert.True(driver.Transform.Position.Z > 65 && driver.Speed > 25);
            driver.Owner.SetActive(false);
        }
    }

    [Theory]
    [InlineData("Buggy", 180)]
    [InlineData("Pickup", 90)]
    [InlineData("Van", 180)]
    public void A_vehicle_that_lands_on_its_roof_rolls_back_onto_its_wheels(string kind, float roll)
    {
        AddRoad();
        var driver = PlaceCar(kind, turn: new Vector3(0, 0, roll));
        driver.Car.m_rigidbody.Velocity = new Vector3(0, 0, 30);
        Assert.InRange(Highest(() => driver.Transform.Position.Y, 5), 0, 3.5f);
        Assert.InRange(driver.Lean, 0, 3);
    }

    [Fact]
    public void A_wall_stops_a_vehicle_but_a_player_does_not()
    {
        AddRoad();
        // A thin wall, 250 metres away, and a person on the way there.
        AddBlock(new Vector3(0, 5, 250), new Vector3(50, 5, 0.1f));
        SceneObject.Create("Person").Add<CharacterBody>().Transform.Position = new Vector3(0, 1, 20);
        var driver = PlaceCar("Buggy");
        driver.Motor = 1;
        Assert.InRange(Highest(() => driver.Transform.Position.Z, 14), 247, 249.5f);
    }

    [Theory]
    [InlineData(eSceneType.survivor_desert)]
    [InlineData(eSceneType.survivor_missile_gas)]
    [InlineData(eSceneType.survivor_shanghai)]
    [InlineData(eSceneType.survivor_island)]
    public void No_vehicle_sinks_or_flies_off_however_it_is_driven(eSceneType scene)
    {
        var minutes = int.TryParse(Environment.GetEnvironmentVariable("KX_DriveMinutes"), out var asked) ? asked : 0.5;
        var map = MapFile.OfScene(scene.ToString())!;
        SceneMap.Create(map, map.Time, Assert.Fail, _ => { }).Place(null);
        var places = map.Points["Car"];
        var next = 0;

        // Places a car of this kind at the map's next car point.
        Driver AtNextPlace(string kind)
        {
            var (at, yaw, _) = places[next++ % places.Count];
            return PlaceCar(kind, at, new Vector3(0, yaw, 0));
        }

        foreach (var rate in new[] { 30, 144 })
        {
            // Move to another place every half minute, because the car would end up in a corner or in the sea.
            for (var round = 0; round < minutes * 2; round++)
                DriveAtRandom(Array.ConvertAll(Names, AtNextPlace), rate);
        }
    }

    void DriveAtRandom(Driver[] drivers, int rate)
    {
        const int seconds = 30;
        for (var frame = 0; frame < seconds * rate; frame++)
        {
            foreach (var driver in drivers)
            {
                // About once per second, the driver does something else.
                if (frame == 0 || random.Next(rate) == 0)
                {
                    driver.Motor = random.Next(8) switch
                    {
                        0 => 0,
                        1 or 2 => -1,
                        _ => 1,
                    };
                    // -1, 0 or 1.
                    driver.Steering = random.Next(-3, 4) / 2;
                    driver.Brakes = random.Next(10) == 0;
                }

                // Random steering rarely leads to a crash at full speed, so help it a little.
                if (frame % (10 * rate) == rate)
                    driver.Car.m_rigidbody.Velocity = driver.Transform.Forward * 40;

                if (frame % (rate / 10) == 0)
                    CheckPlace(driver);
            }

            Host.Step(1f / rate);
        }

        foreach (var driver in drivers)
            SceneObject.Destroy(driver.Owner);
    }

    /// <summary>
    /// Checks that the car is never below the ground, and never higher above it than a jump off a cliff takes it.
    /// </summary>
    void CheckPlace(Driver driver)
    {
        var at = driver.Transform.Position;
        var speed = driver.Car.m_rigidbody.Velocity.Length();
        var hasGround = Colliders.Ray(at, -Vector3.UnitY, 0.01f, 30, Physics.Everything, out _, onlyFixed: true);
        const float maxSpeed = 55;
        // Written so that NaN fails too.
        if (!hasGround || !(speed < maxSpeed))
            Assert.Fail($"{driver.Name} is at {at} with {speed} m/s after {Clock.Now:0.0} s");
    }
}
