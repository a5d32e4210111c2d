/*
 * Draws the steps of an order as a vertical list of dots, joined by lines, with a label and an
 * optional time beside each. OrderTimeline hands each node to a Step, which draws its Dot and the
 * line below it. No state is kept: the nodes and the theme determine the whole picture.
 */
import Check from "lucide-react-native/icons/check";
import X from "lucide-react-native/icons/x";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { SectionCard } from "@/ui/section-card";
import { Text } from "@/ui/text";
import type { ThemeRole } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";
import type { OrderTimelineNode } from "./order-timeline-nodes";

/**
 * Typed as a full record of the node states, so a newly added state does not compile until it has
 * a tone here.
 */
const TONE: Record<OrderTimelineNode["state"], ThemeRole> = {
  done: "success",
  current: "accent",
  upcoming: "mutedForeground",
  cancelled: "danger",
};

/**
 * Steps are keyed by `node.key`, so a key may occur only once in the list.
 */
export function OrderTimeline({ nodes }: { nodes: readonly OrderTimelineNode[] }) {
  return (
    <SectionCard title="روند سفارش" from="above">
      <View>
        {nodes.map((node, index) => (
          <Step key={node.key} node={node} isLast={index === nodes.length - 1} />
        ))}
      </View>
    </SectionCard>
  );
}

/**
 * The line under a dot takes its colour from this step, not the next one: it is green below a done
 * step even if the following step is still upcoming. The last step has no line.
 */
function Step({ node, isLast }: { node: OrderTimelineNode; isLast: boolean }) {
  const { label, timestamp, state } = node;
  return (
    <View className="flex-row-reverse gap-3">
      <View className="w-[22px] items-center">
        <Dot state={state} />
        {isLast ? null : (
          <View
            className={cn("my-0.5 min-h-[18px] w-0.5 flex-1", state === "done" ? "bg-success" : "bg-border")}
          />
        )}
      </View>
      <View className="flex-1 pb-4">
        <Text
          maxFontSizeMultiplier={1.3}
          className={cn(
            "text-[13px] leading-[22px]",
            state === "current" ? "font-bold" : "font-medium",
            state === "upcoming" && "text-muted-foreground",
          )}
        >
          {label}
        </Text>
        {timestamp ? (
          <Text maxFontSizeMultiplier={1.3} className="font-num text-[11px] text-muted-foreground">
            {timestamp}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

/**
 * Done and current dots are filled; upcoming and cancelled ones show only a coloured border. Only
 * done and cancelled carry an icon, so the current step stands out by its fill and its scale. The
 * scale is a transform, so it enlarges the dot without shifting the layout around it.
 */
function Dot({ state }: Pick<OrderTimelineNode, "state">) {
  const { colors } = useTheme();
  const tone = colors[TONE[state]];
  const isFilled = state === "done" || state === "current";
  return (
    <View
      className="size-[22px] items-center justify-center rounded-full border-2"
      style={{
        borderColor: tone,
        backgroundColor: isFilled ? tone : colors.background,
        transform: [{ scale: state === "current" ? 1.08 : 1 }],
      }}
    >
      {state === "done" ? <Icon as={Check} size={ICON_SIZE.xs} color="successForeground" /> : null}
      {state === "cancelled" ? <Icon as={X} size={ICON_SIZE.xs} color="danger" /> : null}
    </View>
  );
}
