/*
 * Offers the active adjustment types of the shop, the ready-made ones it does not have yet and,
 * with permission, a way to define a new one. An existing type goes straight to `onChoose`. A
 * ready-made one is first created through the service, and the type that comes back goes to the
 * same callback, so the caller handles both alike.
 */
import CircleMinus from "lucide-react-native/icons/circle-minus";
import CirclePlus from "lucide-react-native/icons/circle-plus";
import Plus from "lucide-react-native/icons/plus";
import Sparkles from "lucide-react-native/icons/sparkles";
import { ActivityIndicator, View } from "react-native";
import { useCan } from "@/core/access/permission-checks";
import { INVOICE_ADJUSTMENT_DIRECTION_LABELS } from "@/domain/orders/invoice-adjustments";
import { faNumber } from "@/domain/text/fa-number";
import { AppButton } from "@/ui/app-button";
import { haptic, withImpact, withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { ActionRows } from "@/ui/sheet/action-rows";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { Toast } from "@/ui/toast";
import { percentText, suggestedTypes } from "./adjustment-rows";
import {
  type SaleAdjustmentType,
  TYPES_FAILED,
  useEnsureStandardSaleAdjustmentType,
  useSaleAdjustmentTypes,
} from "./api";

type PickStepProps = { onChoose: (type: SaleAdjustmentType) => void; onCreate: () => void };

/** Lists the types of additions and deductions to choose from: the shop's own and the ready-made ones. */
export function PickStep({ onChoose, onCreate }: PickStepProps) {
  const { colors } = useTheme();
  const { data: types, error, refetch } = useSaleAdjustmentTypes();
  // Data is checked before the error, so a list already loaded stays usable when a later refetch
  // fails.
  if (types) return <TypeOptions types={types} onChoose={onChoose} onCreate={onCreate} />;
  // A retry brings the spinner back: as long as nothing has been loaded, TanStack Query clears the
  // error when a new fetch starts.
  if (!error) return <ActivityIndicator color={colors.accent} style={{ paddingVertical: 32 }} />;
  return (
    <View className="gap-3">
      <Text className="text-warning-text">{error.message || TYPES_FAILED}</Text>
      <AppButton variant="outline" label="تلاش دوباره" onPress={withImpact(refetch)} />
    </View>
  );
}

function TypeOptions({
  types,
  onChoose,
  onCreate,
}: PickStepProps & { types: readonly SaleAdjustmentType[] }) {
  // Governs only the row for defining a new type; ready-made types are offered without this
  // permission.
  const canCreate = useCan("accounting.settings");
  const ensure = useEnsureStandardSaleAdjustmentType();
  // Only active types can be chosen, but `suggestedTypes` below needs the full list. If it
  // received `active`, a deactivated courier type would be offered again as a ready-made one.
  const active = types.filter(({ isActive }) => isActive);
  const suggested = suggestedTypes(types);

  // Sends only the key. While the request runs, `ensure.isPending` disables the rows of both
  // lists, and `ensure.variables` holds the key that tells which row shows the spinner.
  const ensureType = (key: string) => {
    haptic.selection();
    ensure.mutate(key, {
      onSuccess: onChoose,
      // The list stays on screen after a failure, and its rows become available again because the
      // mutation is no longer pending.
      onError: ({ message }) => {
        haptic.error();
        Toast.show({
          type: "error",
          text1: "افزودن این ردیف ممکن نشد",
          text2: message || "دوباره تلاش کنید",
        });
      },
    });
  };

  return (
    <View className="gap-2.5">
      <Text className="text-[13px] text-muted-foreground">
        جدا از کالاها، پس از مالیات به جمع فروش اضافه یا از آن کم می‌شود.
      </Text>
      {active.length > 0 ? (
        <ActionRows
          rows={active.map((type) => ({
            id: type.id,
            ...(type.direction === "DEDUCTION" ? DEDUCTION : ADDITION),
            label: type.name,
            hint: metaOf(type),
            disabled: ensure.isPending,
            onPress: withSelection(() => onChoose(type)),
          }))}
        />
      ) : null}
      {suggested.length > 0 ? (
        <View className="mt-2 flex-row-reverse items-center gap-1.5">
          <Icon as={Sparkles} size={ICON_SIZE.sm} color="mutedForeground" />
          <Text className="text-[13px] text-muted-foreground">آماده</Text>
        </View>
      ) : null}
      {suggested.length > 0 || canCreate ? (
        <ActionRows
          rows={[
            ...suggested.map(({ key, name }) => ({
              ...ADDITION,
              label: name,
              hint: INVOICE_ADJUSTMENT_DIRECTION_LABELS.ADDITION,
              disabled: ensure.isPending,
              loading: ensure.isPending && ensure.variables === key,
              // Not wrapped in `withSelection` like the rows above, because `ensureType` triggers
              // the haptic itself.
              onPress: () => ensureType(key),
            })),
            canCreate && {
              icon: Plus,
              label: "ایجاد نوع جدید",
              disabled: ensure.isPending,
              onPress: withImpact(onCreate),
            },
          ]}
        />
      ) : null}
      {active.length === 0 && suggested.length === 0 && !canCreate ? (
        <Text className="text-muted-foreground">
          نوع فعالی برای اضافات و کسورات فروش نیست؛ مدیر فروشگاه آن را در تنظیمات حسابداری می‌سازد.
        </Text>
      ) : null}
    </View>
  );
}

/**
 * Declared below the components that use it, which works because they read it when rendering,
 * after the module has been evaluated.
 */
const ADDITION = { icon: CirclePlus, tint: "accent" } as const;
const DEDUCTION = { icon: CircleMinus, tint: "moneyIn" } as const;

/**
 * Builds the hint under a type's name. Without a default value, a percentage type still names its
 * unit and a fixed one shows the direction alone. A default of 10 becomes a percentage in PERCENT
 * mode and a plain number otherwise; 0 is shown as a value, because only null counts as absent.
 */
function metaOf({ directionLabel, mode, defaultValue }: SaleAdjustmentType): string {
  if (defaultValue === null) return mode === "PERCENT" ? `${directionLabel} · درصد` : directionLabel;
  const value = mode === "PERCENT" ? percentText(defaultValue) : faNumber(defaultValue);
  return `${directionLabel} · ${value}`;
}
