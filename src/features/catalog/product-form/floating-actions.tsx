/*
 * Renders a row of pill buttons above the bottom safe area, with values and change handlers
 * supplied by the parent. The sale channel and unit pills share `PillSelect`, which opens a
 * popover and passes the chosen value back. The tax pill only calls its handler, and
 * `FloatingActionBadge` is laid over it when the tax fields have an error. The units come from the
 * product data store, not from props.
 */
import Globe from "lucide-react-native/icons/globe";
import Package from "lucide-react-native/icons/package";
import Receipt from "lucide-react-native/icons/receipt";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import Store from "lucide-react-native/icons/store";
import { useMemo } from "react";
import { Pressable, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useProductData } from "@/core/product-data-store";
import type { SaleKind } from "@/domain/catalog/product-record";
import { formatUnitTypeLabel } from "@/domain/catalog/unit-labels";
import { PopoverSelect } from "@/ui/form/select-popover";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { FilterRow } from "@/ui/list/filter-bar";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { getSaleKindLabel, SALE_KIND_OPTIONS } from "../products/sale-kinds";
import { ProductBarcodeManager } from "./barcode-manager";
import { PILL_CLASS, usePillStyle } from "./pill";
import { buildUnitOptions, type UnitOption } from "./unit-options";

/**
 * The `Record` type makes the compiler demand an icon for each `SaleKind`. The pill still falls
 * back to `Globe` for a value outside the table at run time.
 */
const SALE_KIND_ICONS: Record<SaleKind, IconComponent> = {
  BOTH: Globe,
  IN_PERSON_ONLY: Store,
  ONLINE_ONLY: ShoppingCart,
};

type FloatingActionsProps = {
  saleKind: SaleKind;
  onSaleKindChange: (saleKind: SaleKind) => void;
  /** 0 for none. */
  unitId: number;
  /**
   * Receives a number again, although the popover works with strings: unit 12 is offered as "12"
   * and parsed back to 12 before this is called.
   */
  onUnitIdChange: (unitId: number) => void;
  /** The form's `ownerKey`, under which the product's additional barcodes are stored until it is saved. */
  productId: string;
  barcode: string;
  onBarcodeChange: (barcode: string) => void;
  /**
   * Leaving this out removes the tax button, and its error badge with it, so `taxActive` and
   * `taxHasError` then have no effect.
   */
  onTaxPress?: () => void;
  /**
   * Colours the icon and the border of the tax button; it does not affect whether the button can
   * be pressed.
   */
  taxActive?: boolean;
  taxHasError?: boolean;
};

/** The row of buttons that floats over the bottom of the form: barcodes, sale channel, unit and tax. */
export function FloatingActions({
  saleKind,
  onSaleKindChange,
  unitId,
  onUnitIdChange,
  productId,
  barcode,
  onBarcodeChange,
  onTaxPress,
  taxActive = false,
  taxHasError = false,
}: FloatingActionsProps) {
  // Keeps the row clear of the system area at the bottom of the screen: an inset of 34 puts it 46
  // above the edge. The wrapper is `box-none`, so it takes no touches itself and only its children
  // do.
  const bottomInset = useSafeAreaInsets().bottom;
  const { colors } = useTheme();
  const pillStyle = usePillStyle();
  const { units } = useProductData();
  // Depends on `unitId` as well as `units`, because the options are built from both. If the result
  // is empty, the unit pill is not shown.
  const unitOptions = useMemo(() => buildUnitOptions(units, unitId), [units, unitId]);
  // Looked up in `units` rather than in the options. When no unit has this id, as when none is
  // chosen or the units have not arrived, the result is undefined and the pill shows the generic
  // word for unit.
  const unit = units.find(({ id }) => id === unitId) as UnitOption | undefined;
  return (
    <View pointerEvents="box-none" className="absolute inset-x-0" style={{ bottom: bottomInset + 12 }}>
      <FilterRow>
        <ProductBarcodeManager
          productId={productId}
          primaryBarcode={barcode}
          onPrimaryBarcodeChange={onBarcodeChange}
        />
        <PillSelect
          name="کانال فروش"
          icon={SALE_KIND_ICONS[saleKind] ?? Globe}
          label={getSaleKindLabel(saleKind)}
          value={saleKind}
          options={SALE_KIND_OPTIONS.map((option) => ({ ...option, icon: SALE_KIND_ICONS[option.value] }))}
          onChange={onSaleKindChange}
        />
        {unitOptions.length > 0 ? (
          <PillSelect
            name="واحد"
            icon={Package}
            label={unit ? formatUnitTypeLabel(unit) : "واحد"}
            value={String(unitId)}
            options={unitOptions.map((option) => ({
              value: String(option.id),
              label: formatUnitTypeLabel(option),
            }))}
            onChange={(value) => onUnitIdChange(Number.parseInt(value, 10))}
          />
        ) : null}
        {onTaxPress ? (
          <View>
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="مالیات"
              onPress={onTaxPress}
              className={PILL_CLASS}
              style={[pillStyle, taxActive && { borderColor: `${colors.success}55` }]}
            >
              <Icon as={Receipt} size={ICON_SIZE.sm} color={taxActive ? "success" : "mutedForeground"} />
              <Text className="font-medium text-[13px]">مالیات</Text>
            </Pressable>
            <FloatingActionBadge show={taxHasError} />
          </View>
        ) : null}
      </FilterRow>
    </View>
  );
}

type FloatingActionBadgeProps = { show: boolean; label?: string };

/** Marks a button that opens fields with an error. */
export function FloatingActionBadge({ show, label = "این بخش خطای فرم دارد" }: FloatingActionBadgeProps) {
  // Renders nothing at all without an error, so no alert element is left for screen readers to
  // find. When shown, the badge ignores touches, so a press on it can still reach the button
  // beneath.
  if (!show) return null;
  return (
    <View
      pointerEvents="none"
      accessible
      accessibilityRole="alert"
      accessibilityLabel={label}
      className="absolute -top-0.5 -right-0.5 h-4 min-w-4 items-center justify-center rounded-full bg-danger"
    >
      <Text className="font-bold text-[11px] leading-[14px] text-danger-foreground">!</Text>
    </View>
  );
}

/**
 * `value` is a plain string while the options and `onChange` share `Value`, so a handler gets the
 * narrow type of its options: a `SaleKind` for the sale channel, a string for the unit.
 */
type PillSelectProps<Value extends string> = {
  name: string;
  icon: IconComponent;
  label: string;
  value: string;
  options: readonly { value: Value; label: string; icon?: IconComponent }[];
  onChange: (value: Value) => void;
};

/**
 * `choice` gathers `value`, `options` and `onChange` and hands them to the popover unchanged. Only
 * `label` is visible on the pill; `name` is added to the accessibility label so that the value is
 * announced with its meaning.
 */
function PillSelect<Value extends string>({ name, icon, label, ...choice }: PillSelectProps<Value>) {
  return (
    <PopoverSelect
      {...choice}
      placement="top"
      width={220}
      accessibilityLabel={`${name}: ${label}`}
      className={PILL_CLASS}
      style={usePillStyle()}
    >
      <Icon as={icon} size={ICON_SIZE.sm} color="mutedForeground" />
      <Text className="font-medium text-[13px]">{label}</Text>
    </PopoverSelect>
  );
}
