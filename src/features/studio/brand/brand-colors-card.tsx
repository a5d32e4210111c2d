/*
 * Lets the user view the two brand colours and pick each from fixed swatches. The slots at the top
 * choose which colour the swatches apply to; a swatch then reports the change through `onChange`.
 * The colours themselves stay in `kit`, so the card shows a new one when the parent passes an
 * updated kit. Without edit rights the swatches and the reset button are left out.
 */
import Check from "lucide-react-native/icons/check";
import { useState } from "react";
import { Pressable, View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { StudioBrandKit, StudioBrandKitChange } from "./api";
import { BrandCard, BrandHint } from "./brand-card";
import { BRAND_COLOR_SWATCHES, markColorOn } from "./brand-colors";

/**
 * Each `field` is a key of the kit and also of the change that is sent, so one value serves for
 * reading and writing.
 */
const SLOTS = [
  { field: "primaryColor", label: "رنگ اصلی" },
  { field: "secondaryColor", label: "رنگ دوم" },
] as const;

type Slot = (typeof SLOTS)[number]["field"];

type BrandColorsProps = {
  kit: StudioBrandKit;
  isEditable: boolean;
  onChange: (change: StudioBrandKitChange) => void;
};

export function BrandColorsCard({ kit, isEditable, onChange }: BrandColorsProps) {
  // Remembers the selected slot, not a colour, so it needs no update when the kit changes.
  const [active, setActive] = useState<Slot>("primaryColor");
  const { primaryColor, secondaryColor, colorsFromStorefront } = kit;
  // Colours from the online shop may both be missing, hence the third text, which asks for a
  // choice.
  const hint = !colorsFromStorefront
    ? "رنگ‌ها را خودتان انتخاب کرده‌اید."
    : primaryColor || secondaryColor
      ? "این رنگ‌ها از ظاهر فروشگاه اینترنتی شما آمده‌اند."
      : "هنوز رنگی انتخاب نشده؛ یکی را انتخاب کنید.";
  // A swatch sends both colours, with the active one overriding its old value because it comes
  // last. With "#0F766E" as primary, no secondary and the second slot active, a tap on "#DC2626"
  // sends "#0F766E" and "#DC2626". The stored colour is upper-cased before the comparison because
  // the swatches are written in capitals. The reset button sends null for both, which brings back
  // the online shop's colours.
  return (
    <BrandCard title="رنگ‌ها">
      <View className="flex-row-reverse gap-2">
        {SLOTS.map(({ field, label }) => (
          <ColorSlot
            key={field}
            label={label}
            color={kit[field]}
            isActive={field === active}
            onPress={() => setActive(field)}
          />
        ))}
      </View>
      {isEditable ? (
        <View className="flex-row-reverse flex-wrap gap-3">
          {BRAND_COLOR_SWATCHES.map((color) => (
            <Swatch
              key={color}
              color={color}
              isChosen={kit[active]?.toUpperCase() === color}
              onPress={withSelection(() => onChange({ primaryColor, secondaryColor, [active]: color }))}
            />
          ))}
        </View>
      ) : null}
      <BrandHint>{hint}</BrandHint>
      {isEditable && !colorsFromStorefront ? (
        <AppButton
          variant="outline"
          label="مثل فروشگاه اینترنتی"
          onPress={() => onChange({ primaryColor: null, secondaryColor: null })}
        />
      ) : null}
    </BrandCard>
  );
}

type ColorSlotProps = { label: string; color: string | null; isActive: boolean; onPress: () => void };

/**
 * Without a colour the circle stays empty and the accessibility label is the slot's name alone.
 */
function ColorSlot({ label, color, isActive, onPress }: ColorSlotProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={color ? `${label} ${color}` : label}
      aria-selected={isActive}
      onPress={onPress}
      className={cn(
        "h-12 flex-1 flex-row-reverse items-center gap-2 rounded-xl border px-3",
        isActive ? "border-accent bg-accent-soft" : "border-border bg-surface",
      )}
    >
      <View
        className="h-6 w-6 rounded-full border border-border"
        style={color ? { backgroundColor: color } : undefined}
      />
      <Text className={cn("text-[13px]", isActive && "font-medium text-accent-soft-foreground")}>
        {label}
      </Text>
    </Pressable>
  );
}

type SwatchProps = { color: string; isChosen: boolean; onPress: () => void };

/**
 * The outer ring is transparent rather than absent when not chosen, so choosing a swatch doesn't
 * shift its size. The check mark's colour depends on the swatch: white has a brightness of 255,
 * above the limit of 160, and gets a dark mark.
 */
function Swatch({ color, isChosen, onPress }: SwatchProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`رنگ ${color}`}
      aria-selected={isChosen}
      onPress={onPress}
      className={cn(
        "h-11 w-11 items-center justify-center rounded-full border-2",
        isChosen ? "border-accent" : "border-transparent",
      )}
    >
      <View
        className="h-8 w-8 items-center justify-center rounded-full border border-border"
        style={{ backgroundColor: color }}
      >
        {isChosen ? (
          <Icon as={Check} size={ICON_SIZE.sm} color={markColorOn(color)} strokeWidth={2.5} />
        ) : null}
      </View>
    </Pressable>
  );
}
