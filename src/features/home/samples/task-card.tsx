/*
 * Draws one task as a card that can be expanded. The parent owns the expanded state: TaskCard
 * receives isExpanded and reports taps through onPress. The task's status selects the icon and the
 * progress colour, and its optional priority adds a chip and a coloured strip. When expanded, the
 * card also shows the subtitle, the progress as a number and a Footer whose buttons depend on the
 * status.
 */
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import CircleCheck from "lucide-react-native/icons/circle-check";
import CircleX from "lucide-react-native/icons/circle-x";
import Clock from "lucide-react-native/icons/clock";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { RED, soft } from "./tones";
import { TASK_PRIORITIES, TASK_STATUSES, type Task } from "./work-basket-tasks";

type TaskCardProps = { task: Task; isExpanded: boolean; onPress: () => void };

/**
 * The Footer is a sibling of the pressable area, not a child, so a tap in it does not collapse the
 * card. The priority strip lies over the right edge and has pointerEvents "none", so taps there
 * still reach the pressable area. The outer overflow-hidden clips the strip to the rounded
 * corners.
 */
export function TaskCard({ task, isExpanded, onPress }: TaskCardProps) {
  // The same tone colours the status icon and the progress bar, so an in_progress task is blue in
  // both places.
  const { icon, tone } = TASK_STATUSES[task.status];
  // Stays undefined for a task without a priority, which leaves out both the chip and the strip.
  // For "high" it is the entry with the RED tone.
  const priority = task.priority && TASK_PRIORITIES[task.priority];
  return (
    <View className="overflow-hidden rounded-2xl border border-border bg-surface">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={task.title}
        aria-expanded={isExpanded}
        onPress={onPress}
        className="gap-3 p-4 active:opacity-70"
      >
        <View className="flex-row-reverse items-center gap-2">
          <Icon as={icon} color={tone} />
          <Text numberOfLines={1} className="min-w-0 flex-1 font-bold text-[15px]">
            {task.title}
          </Text>
          <Icon as={isExpanded ? ChevronUp : ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
        </View>
        <View className="flex-row-reverse items-center gap-2">
          <View className="rounded-full bg-surface-tertiary px-2.5 py-0.5">
            <Text className="text-[12px] leading-[18px]">{task.type}</Text>
          </View>
          {priority ? (
            <View className="rounded-full px-2.5 py-0.5" style={{ backgroundColor: soft(priority.tone) }}>
              <Text className="text-[12px] leading-[18px]" style={{ color: priority.tone }}>
                {priority.label}
              </Text>
            </View>
          ) : null}
          <Icon as={Clock} size={ICON_SIZE.xs} color="mutedForeground" />
          <Text className="text-[12px] text-muted-foreground">{task.date}</Text>
        </View>
        {isExpanded ? (
          <>
            <Text className="text-[13px] text-muted-foreground">{task.subtitle}</Text>
            <View className="flex-row items-center justify-between">
              <Text className="text-[13px]">پیشرفت</Text>
              <Text className="text-[13px]">{`${task.progress}%`}</Text>
            </View>
          </>
        ) : null}
        <ProgressBar percent={task.progress} tone={tone} />
      </Pressable>
      {isExpanded ? <Footer task={task} /> : null}
      {priority ? (
        <View
          pointerEvents="none"
          className="absolute inset-y-0 right-0 w-1"
          style={{ backgroundColor: priority.tone }}
        />
      ) : null}
    </View>
  );
}

/**
 * Uses percent directly as the width of the inner bar: 65 fills 65% of the track and 0 leaves just
 * the track. The track clips its content, so a value above 100 looks like a full bar.
 */
function ProgressBar({ percent, tone }: { percent: number; tone: string }) {
  return (
    <View className="h-1 overflow-hidden rounded-full bg-border">
      <View className="h-full rounded-full" style={{ width: `${percent}%`, backgroundColor: tone }} />
    </View>
  );
}

/**
 * Chooses the buttons by status: a pending task can be rejected or started, while in_progress and
 * completed tasks get a single button for the details.
 */
function Footer({ task: { id, status } }: { task: Task }) {
  const { colors } = useTheme();
  if (status !== "pending") {
    return (
      <View className="flex-row justify-end px-4 pb-4">
        <FooterButton
          icon={ArrowLeft}
          isIconFirst
          label="مشاهده جزئیات"
          ink={colors.foreground}
          onPress={() => console.debug("View details", id)}
        />
      </View>
    );
  }
  // Both buttons have flex-1 and so share the width equally. The accent background of the second
  // one is paired with the accentForeground ink; change them together to keep the label readable.
  return (
    <View className="flex-row gap-2.5 px-4 pb-4">
      <FooterButton
        icon={CircleX}
        label="رد کردن"
        ink={RED}
        className="flex-1"
        onPress={() => console.debug("Reject task", id)}
      />
      <FooterButton
        icon={CircleCheck}
        label="شروع کار"
        ink={colors.accentForeground}
        className="flex-1 bg-accent"
        onPress={() => console.debug("Accept task", id)}
      />
    </View>
  );
}

type FooterButtonProps = {
  icon: IconComponent;
  /** Places the icon to the left of the label instead of to its right. */
  isIconFirst?: boolean;
  label: string;
  /**
   * Colours both the icon and the label, as a colour value rather than a class name.
   */
  ink: string;
  className?: string;
  onPress: () => void;
};

/**
 * The icon comes first in the markup, so the row direction alone decides its side: flex-row puts
 * it at the left, flex-row-reverse at the right. className comes last and adds the caller's width
 * and background.
 */
function FooterButton({ icon, isIconFirst = false, label, ink, className, onPress }: FooterButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      className={cn(
        "min-h-11 items-center justify-center gap-1.5 rounded-xl px-3 active:opacity-70",
        isIconFirst ? "flex-row" : "flex-row-reverse",
        className,
      )}
    >
      <Icon as={icon} size={ICON_SIZE.sm} color={ink} />
      <Text className="font-medium" style={{ color: ink }}>
        {label}
      </Text>
    </Pressable>
  );
}
