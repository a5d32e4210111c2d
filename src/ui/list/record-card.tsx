/*
 * Lays out one record of a list as a pressable card, from right to left: a tile, the title with
 * its badges and details, and an arrow. The two smaller components fill its slots: `CardIconTile`
 * serves as a tile for records without a picture, and `CardNote` as a line of detail with an icon.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import type { ComponentProps, ReactNode } from "react";
import { View } from "react-native";
import { AnimatedPressable } from "../animated-pressable";
import { ICON_SIZE, Icon, type IconComponent } from "../icon";
import { Text } from "../text";

type RecordCardProps = Omit<ComponentProps<typeof AnimatedPressable>, "children"> & {
  /** The picture or icon at the right, usually 60 points wide. */
  tile: ReactNode;
  title: string;
  /** Beside the title. */
  badges?: ReactNode;
  /** Under the title. */
  children?: ReactNode;
};

/** A record in a list; the whole card opens it. */
export function RecordCard({ tile, title, badges, children, ...pressable }: RecordCardProps) {
  // The order of the props matters: a caller can replace the accessibility role, but a `className`
  // from the caller is overridden by the one after the spread.
  return (
    <AnimatedPressable
      accessibilityRole="button"
      {...pressable}
      className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3"
    >
      {tile}
      <View className="min-w-0 flex-1 gap-1">
        <View className="flex-row-reverse flex-wrap items-center gap-x-2">
          <Text numberOfLines={2} className="shrink font-medium">
            {title}
          </Text>
          {badges}
        </View>
        {children}
      </View>
      <Icon as={ChevronLeft} color="mutedForeground" />
    </AnimatedPressable>
  );
}

export function CardIconTile({ icon }: { icon: IconComponent }) {
  return (
    <View className="size-[60px] items-center justify-center rounded-xl bg-accent-soft">
      <Icon as={icon} size={ICON_SIZE.lg} color="accentSoftForeground" />
    </View>
  );
}

type CardNoteProps = { icon: IconComponent; text: string; scale?: number };

/**
 * The text stays on one line and is cut off when space runs out, so several notes can share a row.
 */
export function CardNote({ icon, text, scale = 1 }: CardNoteProps) {
  // Scales the icon and the text together and rounds to whole points: at a scale of 1.3, the font
  // size 12 becomes 15.6 and then 16.
  const sized = (size: number) => Math.round(size * scale);
  return (
    <View className="min-w-0 shrink flex-row-reverse items-center gap-1">
      <Icon as={icon} size={sized(ICON_SIZE.xs)} color="mutedForeground" />
      <Text numberOfLines={1} className="shrink text-muted-foreground" style={{ fontSize: sized(12) }}>
        {text}
      </Text>
    </View>
  );
}
