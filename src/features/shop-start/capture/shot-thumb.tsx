/*
 * Draws one photo of the queue as a small tile. While the photo is in flight a veil with a spinner
 * covers it; afterwards a badge shows how it ended. The tile keeps no state of its own: everything
 * comes from `shot`, and a tap hands that same `shot` back to the parent.
 */
import { Image } from "expo-image";
import Check from "lucide-react-native/icons/check";
import RotateCw from "lucide-react-native/icons/rotate-cw";
import X from "lucide-react-native/icons/x";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";
import { isInFlight, type Shot } from "./shot";

/**
 * Looked up by `shot.status`, so a new status needs an entry here. The text for "failed" is for
 * photos that can be retried.
 */
const STATES = {
  preparing: "در حال آماده شدن",
  waiting: "در صف فرستادن",
  uploading: "در حال فرستادن",
  sending: "در حال فرستادن",
  sent: "رسید",
  failed: "نرسید؛ برای فرستادن دوباره بزن",
};

type ShotThumbProps = { shot: Shot; index: number; onPress: (shot: Shot) => void };

/** A photo's thumbnail with the state of its upload. Only a failed photo can be tapped. */
export function ShotThumb({ shot, index, onPress }: ShotThumbProps) {
  // `refused` goes first: such a photo also has the status "failed", whose text promises a retry,
  // while a tap removes it.
  const state = shot.refused ? "پذیرفته نشد؛ برای برداشتن بزن" : STATES[shot.status];
  const label = `عکس ${faNumber(index + 1)}: ${state}`;
  const isFailed = shot.status === "failed";
  return (
    <Pressable
      accessibilityRole={isFailed ? "button" : "image"}
      accessibilityLabel={label}
      disabled={!isFailed}
      onPress={withImpact(() => onPress(shot))}
      className="size-14 overflow-hidden rounded-xl bg-surface-secondary"
    >
      <Image source={shot.uri} contentFit="cover" style={StyleSheet.absoluteFill} />
      {isInFlight(shot) ? <Veil shot={shot} /> : <Badge shot={shot} />}
    </Pressable>
  );
}

/**
 * The bar is shown during "uploading" alone, where a progress of 0.3 makes it 30% wide. In the
 * other states in flight there is just the spinner.
 */
function Veil({ shot }: { shot: Shot }) {
  const { colors } = useTheme();
  return (
    <>
      <View className="absolute inset-0 bg-background" style={{ opacity: 0.45 }} />
      <View className="flex-1 items-center justify-center">
        <ActivityIndicator size="small" color={colors.foreground} />
      </View>
      {shot.status === "uploading" ? (
        <View
          className="absolute bottom-0 left-0 h-[3px] bg-accent"
          style={{ width: `${Math.round(shot.progress * 100)}%` }}
        />
      ) : null}
    </>
  );
}

/**
 * Rendered for photos no longer in flight, so "not sent" means failed here. The glyph matches what
 * a tap does: X removes the photo, the arrow sends it again.
 */
function Badge({ shot }: { shot: Shot }) {
  const isSent = shot.status === "sent";
  const glyph = isSent ? Check : shot.refused ? X : RotateCw;
  return (
    <View
      className={cn(
        "absolute top-1 left-1 size-5 items-center justify-center rounded-full",
        isSent ? "bg-success" : "bg-warning",
      )}
    >
      <Icon
        as={glyph}
        size={13}
        strokeWidth={2.5}
        color={isSent ? "successForeground" : "warningForeground"}
      />
    </View>
  );
}
