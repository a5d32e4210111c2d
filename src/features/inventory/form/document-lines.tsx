import Plus from "lucide-react-native/icons/plus";
import { useMemo } from "react";
import { View } from "react-native";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import type { LineMode } from "@/domain/inventory/form-types";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { InventoryDocumentItemCard } from "../lines/item-card";
import { type ChangeItems, lineActions, lineKeys } from "../lines/line-changes";
import { ReclassTargetPicker } from "./reclass-target-picker";

type DocumentLinesProps = {
  items: InventoryDocumentItem[];
  mode: LineMode;
  /** Goods move to another variant, which each line names. */
  hasTargets: boolean;
  onChange: ChangeItems;
  onAdd: () => void;
};

export function DocumentLines({ items, mode, hasTargets, onChange, onAdd }: DocumentLinesProps) {
  const keys = lineKeys(items);
  const count = items.length;
  const actions = useMemo(
    () => Array.from({ length: count }, (_, index) => lineActions(onChange, index, mode.counted)),
    [count, onChange, mode.counted],
  );
  if (count === 0) return <NoLines isCount={mode.counted} onAdd={onAdd} />;
  return (
    <View className="gap-2.5">
      <Text accessibilityRole="header" className="px-1 font-bold text-[15px]">
        اقلام سند
      </Text>
      {items.map((item, index) => (
        <InventoryDocumentItemCard
          key={keys[index]}
          item={item}
          isAdjustment={mode.counted}
          requiresUnitPrice={mode.unitCost !== "none"}
          unitPriceLabel={mode.unitCostLabel}
          {...actions[index]}
          footer={
            hasTargets ? (
              <ReclassTargetPicker
                item={item}
                onChange={(_, targetVariantId) => actions[index].change({ targetVariantId })}
              />
            ) : undefined
          }
        />
      ))}
    </View>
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
          ? "کالاها را یکی‌یکی اسکن کنید و آنچه در قفسه است بنویسید."
          : "کالاها را جستجو یا بارکدشان را اسکن کنید."}
      </Text>
    </View>
  );
}
