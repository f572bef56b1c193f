using System.Reflection;
using System.Reflection.Emit;

namespace Ironveil.Engine;

/// <summary>
/// How the stored fields of one class are copied. Numbers, texts and other plain values are copied by one compiled
/// method, because reflection would take most of the time needed to open a screen.
/// </summary>
sealed class CopyPlan
{
    static readonly Dictionary<Type, CopyPlan> Known = [];

    /// <summary>Copies the plain values from the original to the copy.</summary>
    public readonly Action<object, object> CopyPlain;

    /// <summary>Fields that may refer to an object inside the copied tree.</summary>
    public readonly FieldInfo[] Others;

    CopyPlan(Type type)
    {
        var fields = Copier.FieldsOf(type);
        Others = fields.Where(f => !IsPlain(f)).ToArray();

        var method = new DynamicMethod("Copy" + type.Name, null, [typeof(object), typeof(object)],
            type, skipVisibility: true);
        var code = method.GetILGenerator();
        foreach (var field in fields.Where(IsPlain))
        {
            // copy.Field = original.Field;
            code.Emit(OpCodes.Ldarg_1);
            code.Emit(OpCodes.Castclass, field.DeclaringType!);
            code.Emit(OpCodes.Ldarg_0);
            code.Emit(OpCodes.Castclass, field.DeclaringType!);
            code.Emit(OpCodes.Ldfld, field);
            code.Emit(OpCodes.Stfld, field);
        }

        code.Emit(OpCodes.Ret);
        CopyPlain = method.CreateDelegate<Action<object, object>>();
    }

    static bool IsPlain(FieldInfo field) => field.FieldType.IsValueType || field.FieldType == typeof(string);

    public static CopyPlan Of(Type type)
    {
        lock (Known)
        {
            if (!Known.TryGetValue(type, out var plan))
                Known[type] = plan = new CopyPlan(type);

            return plan;
        }
    }
}
