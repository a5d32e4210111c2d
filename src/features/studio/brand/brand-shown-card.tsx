/*
 * Draws one labelled switch for each entry of a fixed table and reports a flip to the parent as a
 * change to that field alone. The card holds no state: a switch shows what `kit` says, so it
 * settles in a new position only once the parent passes an updated kit.
 */
import { View } from "react-native";
import { AppSwitch } from "@/ui/form/app-switch";
import { Text } from "@/ui/text";
import type { StudioBrandKit, StudioBrandKitChange } from "./api";
import { BrandCard, BrandHint } from "./brand-card";

/**
 * `as const` keeps each `field` a literal type, which is what lets `kit[field]` type-check.
 */
export const BRAND_SHOW_TOGGLES = [
  { field: "showLogo", label: "لوگو" },
  { field: "showTitle", label: "نام فروشگاه" },
  { field: "showPhone", label: "شماره تماس" },
  { field: "showAddress", label: "آدرس" },
] as const;

type BrandShownProps = {
  kit: StudioBrandKit;
  isEditable: boolean;
  onChange: (change: StudioBrandKitChange) => void;
};

export function BrandShownCard({ kit, isEditable, onChange }: BrandShownProps) {
  return (
    <BrandCard title="روی پست و استوری">
      {BRAND_SHOW_TOGGLES.map(({ field, label }) => (
        <View key={field} className="min-h-9 flex-row-reverse items-center justify-between gap-3">
          <Text>{label}</Text>
          <AppSwitch
            accessibilityLabel={label}
            isSelected={kit[field]}
            isDisabled={!isEditable}
            onSelectedChange={(isShown) => onChange({ [field]: isShown })}
          />
        </View>
      ))}
      <BrandHint>نام، شماره و آدرس از تنظیمات کسب‌وکار خوانده می‌شوند.</BrandHint>
    </BrandCard>
  );
}
