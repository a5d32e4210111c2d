/*
 * Draws one run as a square picture with a label and a state line below, for both the recent row
 * and the full grid. Texts and picture addresses come from `run-view`; `active` and `fresh` come
 * from the parent and choose the border, the veil and the badge. The card holds no state and hands
 * the whole run to `onOpen` when pressed.
 */
import { Image } from "expo-image";
import Check from "lucide-react-native/icons/check";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import type { StudioRun } from "@/domain/studio/run";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { ThemeRole } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";
import { studioRunLabel, studioRunPictures, studioRunState } from "./run-view";

type StudioRunCardProps = {
  run: StudioRun;
  /** Width and height of the picture. */
  size: number;
  /** Whether the run is in progress. */
  active: boolean;
  /**
   * Whether the run has ended since the user saw it in progress. Opening it resets this only on the studio's start
   * screen.
   */
  fresh?: boolean;
  onOpen: (run: StudioRun) => void;
};

/**
 * `fresh` defaults to false, so a list that does not track it gets no accent border or check mark,
 * and its completed runs show the elapsed time.
 */
export function StudioRunCard({ run, size, active, fresh = false, onOpen }: StudioRunCardProps) {
  const label = studioRunLabel(run);
  // The state is also part of the accessibility label, because the spinner and badges carry no
  // text.
  const state = studioRunState(run, active, fresh);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${label}، ${state}`}
      accessibilityHint={run.status === "COMPLETED" ? "نمایش نتیجه" : undefined}
      aria-busy={active}
      onPress={() => onOpen(run)}
      className="gap-1 active:opacity-85"
      style={{ width: size }}
    >
      <RunPicture run={run} size={size} active={active} fresh={fresh} />
      <View>
        <Text numberOfLines={1} className="font-medium text-[13px] leading-[20px]">
          {label}
        </Text>
        <Text numberOfLines={1} className="font-num text-[12px] leading-[18px] text-muted-foreground">
          {state}
        </Text>
      </View>
    </Pressable>
  );
}

/**
 * `Required` makes `fresh` mandatory here, so the default is set in one place, in `StudioRunCard`.
 */
function RunPicture({ run, size, active, fresh }: Required<Omit<StudioRunCardProps, "onOpen">>) {
  const { colors } = useTheme();
  // `output` is null until the run is COMPLETED, so the source fills the square until then. Once
  // both exist, the output fills it and the source moves to the corner.
  const { source, output } = studioRunPictures(run);
  // Only one overlay is drawn, and `active` wins. A completed run gets a check mark if fresh and
  // nothing otherwise. Every other inactive run gets the alert, whether it failed, was canceled or
  // merely stopped counting as active.
  const isCompleted = run.status === "COMPLETED";
  // The corner picture is about a third of the card: a size of 104 gives 34.32, rounded to 34.
  const corner = Math.round(size * 0.33);
  return (
    <View
      className="overflow-hidden rounded-2xl bg-surface-secondary"
      style={{
        width: size,
        height: size,
        borderWidth: fresh ? 2.5 : StyleSheet.hairlineWidth,
        borderColor: fresh ? colors.accent : colors.border,
      }}
    >
      <Picture uri={output ?? source} recyclingKey={String(run.id)} />
      {output && source ? (
        <View
          className="absolute bottom-1 left-1 overflow-hidden rounded-lg border border-surface bg-surface"
          style={{ width: corner, height: corner }}
        >
          <Picture uri={source} recyclingKey={`${run.id}-source`} />
        </View>
      ) : null}
      {active ? (
        <View className="items-center justify-center" style={[StyleSheet.absoluteFill, VEIL]}>
          <ActivityIndicator color="#ffffff" />
        </View>
      ) : isCompleted && fresh ? (
        <Badge icon={Check} color="accentForeground" ground="accent" />
      ) : isCompleted ? null : (
        <Badge icon={CircleAlert} color="foreground" ground="surface" />
      )}
    </View>
  );
}

/**
 * `recyclingKey` makes expo-image clear the old picture when the view is reused for another run.
 * The corner picture adds a suffix so that its key differs from the main one.
 */
function Picture({ uri, recyclingKey }: { uri: string | null; recyclingKey: string }) {
  if (!uri) return null;
  return (
    <Image
      source={{ uri }}
      style={StyleSheet.absoluteFill}
      contentFit="cover"
      cachePolicy="memory-disk"
      recyclingKey={recyclingKey}
      accessibilityIgnoresInvertColors
    />
  );
}

/**
 * `color` and `ground` are theme roles, so they should be chosen as a pair that contrasts in every
 * theme.
 */
function Badge({ icon, color, ground }: { icon: IconComponent; color: ThemeRole; ground: ThemeRole }) {
  const { colors } = useTheme();
  return (
    <View
      className="absolute top-1.5 left-1.5 h-6 w-6 items-center justify-center rounded-full"
      style={{ backgroundColor: colors[ground] }}
    >
      <Icon as={icon} size={14} color={color} />
    </View>
  );
}

/**
 * Dark enough for the white spinner to stand out on a bright photo, while the picture still shows
 * through.
 */
const VEIL = { backgroundColor: "rgba(0, 0, 0, 0.35)" };
