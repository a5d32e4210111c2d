/*
 * Renders the controls above the product list: the mode chips, the switch for attaching results
 * and the search field. It holds no state of its own. Mode and switch read from and write to the
 * `order` of `useBatchOrder`, while the search text belongs to the parent, which also needs it to
 * query products.
 */
import { View } from "react-native";
import { AppSwitch } from "@/ui/form/app-switch";
import { SearchField } from "@/ui/form/search-field";
import { Text } from "@/ui/text";
import { StudioFlowChoiceChips } from "../frame/flow-chips";
import { useStudioOperations } from "../operations";
import { studioBatchModes } from "./batch-request";
import type { useBatchOrder } from "./use-batch-order";

/**
 * Used both as the visible text and as the switch's accessibility label, so the two can't drift
 * apart.
 */
const ATTACH = "افزودن نتیجه به عکس‌های هر محصول";

type BatchOptionsProps = {
  order: ReturnType<typeof useBatchOrder>;
  search: string;
  onSearch: (text: string) => void;
};

/** The settings of a new batch and the product search, shown above the list of products. */
export function BatchOptions({ order, search, onSearch }: BatchOptionsProps) {
  const { data: operations } = useStudioOperations();
  // Undefined until the operations arrive, or if none matches. `studioBatchModes` then gets no
  // cards and returns the fixed modes alone, so a mode can be chosen before the samples are there.
  const staging = operations?.find(({ operationType }) => operationType === "PRODUCT_STAGING");
  return (
    <View className="gap-5 pt-4 pb-2">
      <Text className="px-5 text-[13px] text-muted-foreground">
        یک حالت انتخاب کنید و چند محصول؛ عکس اصلی هر محصول با همان حالت ساخته می‌شود.
      </Text>
      <StudioFlowChoiceChips
        label="حالت"
        options={studioBatchModes(staging?.exampleCards)}
        value={order.mode}
        onChange={order.setMode}
      />
      <View className="mx-4 flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-4">
        <View className="flex-1">
          <Text className="font-medium">{ATTACH}</Text>
          <Text className="text-[12px] text-muted-foreground">عکس‌های فعلی محصول دست نمی‌خورند.</Text>
        </View>
        <AppSwitch
          accessibilityLabel={ATTACH}
          isSelected={order.attaches}
          onSelectedChange={order.setAttaches}
        />
      </View>
      <SearchField placeholder="جستجوی محصول" value={search} onChangeText={onSearch} className="mx-4" />
    </View>
  );
}
