import Plus from "lucide-react-native/icons/plus";
import { useMemo, useState } from "react";
import { useWindowDimensions, View } from "react-native";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import type { LineMode } from "@/domain/inventory/form-types";
import { parseNumericInput } from "@/domain/inventory/line-quantity";
import { faNumber } from "@/domain/text/fa-number";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { InventoryDocumentItemCard } from "../lines/item-card";
import { type ChangeItems, lineActions, lineKeys } from "../lines/line-changes";
import { ReclassTargetPicker } from "./reclass-target-picker";

/** The number of lines rendered or left out together. Rendering hundreds at once would freeze the app for seconds. */
const GROUP = 4;
/** The assumed height of a group, in points, until the first group has been measured. */
const GROUP_HEIGHT = 700;
const GAP = 10;

type DocumentLinesProps = {
  items: InventoryDocumentItem[];
  mode: LineMode;
  /** Whether the stock of each line moves to another variant, which the user selects in the line. */
  hasTargets: boolean;
  /** Whether the document records opening stock. Lines then warn about existing stock, which may be counted twice. */
  isOpening: boolean;
  /** How far the form is scrolled, in points. Only lines near the visible area are rendered. */
  scrolled: number;
  onChange: ChangeItems;
  onAdd: () => void;
};

export function DocumentLines(props: DocumentLinesProps) {
  const { items, mode, hasTargets, isOpening, scrolled, onChange, onAdd } = props;
  const keys = lineKeys(items);
  const count = items.length;
  const actions = useMemo(
    () => Array.from({ length: count }, (_, index) => lineActions(onChange, index, mode.counted)),
    [count, onChange, mode.counted],
  );
  const { height: screen } = useWindowDimensions();
  const [heights, setHeights] = useState<Readonly<Record<number, number>>>({});
  if (count === 0) return <NoLines isCount={mode.counted} onAdd={onAdd} />;

  let end = 0;
  const groups = Array.from({ length: Math.ceil(count / GROUP) }, (_, group) => {
    const start = end;
    const height = heights[group] ?? heights[0] ?? GROUP_HEIGHT;
    end += height + GAP;
    // `scrolled` includes the fields above the lines, which may fill a screen, so the margin is two screens.
    const isNear = start < scrolled + 2 * screen && end > scrolled - 2 * screen;
    return { first: group * GROUP, height, isNear };
  });
  return (
    <View style={{ gap: GAP }}>
      {groups.map(({ first, height, isNear }, group) =>
        isNear ? (
          <View
            key={first}
            style={{ gap: GAP }}
            onLayout={({ nativeEvent }) =>
              setHeights((known) => ({ ...known, [group]: nativeEvent.layout.height }))
            }
          >
            {items.slice(first, first + GROUP).map((item, at) => {
              const { change, ...handlers } = actions[first + at];
              return (
                <InventoryDocumentItemCard
                  key={keys[first + at]}
                  item={item}
                  isAdjustment={mode.counted}
                  requiresUnitPrice={mode.unitCost !== "none"}
                  unitPriceLabel={mode.unitCostLabel}
                  {...handlers}
                  footer={
                    hasTargets ? (
                      <ReclassTargetPicker
                        item={item}
                        onChange={(_, targetVariantId) => change({ targetVariantId })}
                      />
                    ) : isOpening ? (
                      <StockAfter item={item} />
                    ) : undefined
                  }
                />
              );
            })}
          </View>
        ) : (
          <View key={first} style={{ height }} />
        ),
      )}
    </View>
  );
}

function StockAfter({ item: { branchInventoryQuantity, value } }: { item: InventoryDocumentItem }) {
  const held = branchInventoryQuantity ?? 0;
  const added = parseNumericInput(value) ?? 0;
  if (held <= 0 || added <= 0) return null;
  return (
    <Text className="text-[12px] text-warning-text">
      {`این کالا از پیش موجودی دارد؛ با این سند ${faNumber(held + added)} می‌شود.`}
    </Text>
  );
}

function NoLines({ isCount, onAdd }: { isCount: boolean; onAdd: () => void }) {
  return (
    <View className="items-center gap-2 rounded-2xl border border-border border-dashed bg-surface px-6 py-8">
      <AnimatedPressable
        accessibilityRole="button"
        accessibilityLabel="افزودن نخستین کالا"
        onPress={onAdd}
        className="size-14 items-center justify-center rounded-full bg-accent-soft"
      >
        <Icon as={Plus} size={ICON_SIZE.lg} color="accentSoftForeground" />
      </AnimatedPressable>
      <Text className="mt-1 font-bold text-[15px] text-center">هنوز کالایی در سند نیست</Text>
      <Text className="text-[13px] text-center text-muted-foreground">
        {isCount
          ? "کالاها را یکی‌یکی اسکن کنید و تعداد موجود در قفسه را بنویسید."
          : "کالاها را جستجو یا بارکدشان را اسکن کنید."}
      </Text>
    </View>
  );
}
