import Barcode from "lucide-react-native/icons/barcode";
import Check from "lucide-react-native/icons/check";
import Plus from "lucide-react-native/icons/plus";
import Undo2 from "lucide-react-native/icons/undo-2";
import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import Animated, { FadeInDown, FadeOutDown } from "react-native-reanimated";
import { faNumber } from "@/domain/text/fa-number";
import { ProductThumbnail } from "@/records/products/product-thumbnail";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Ltr } from "@/ui/ltr";
import { Text } from "@/ui/text";
import { FAST_OVERLAY_TIMING } from "@/ui/theme/motion";
import type { RecentScanRecord } from "./add-variant";

function FloatingCard({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <Animated.View entering={ENTER} exiting={LEAVE}>
      <View
        accessibilityLiveRegion="polite"
        className={cn(
          "flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-overlay p-3 shadow-lg",
          className,
        )}
      >
        {children}
      </View>
    </Animated.View>
  );
}

const ENTER = FadeInDown.duration(FAST_OVERLAY_TIMING.enter);
const LEAVE = FadeOutDown.duration(FAST_OVERLAY_TIMING.exit);

type RecentScanCardProps = { record: RecentScanRecord; isAdjustment: boolean; onUndo: () => void };

/** Shows the product that was last scanned, picked or created, with a button that undoes its addition or update. */
export function RecentScanCard({ record, isAdjustment, onUndo }: RecentScanCardProps) {
  const { created, productName, imageUrl, quantity } = record;
  const what = created ? "افزوده شد" : "به‌روزرسانی شد";
  return (
    <FloatingCard>
      {imageUrl ? (
        <ProductThumbnail uri={imageUrl} />
      ) : (
        <View className="size-11 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={Check} color="accentSoftForeground" />
        </View>
      )}
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-medium">
          {productName}
        </Text>
        <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
          {`${what} • ${isAdjustment ? "شمارش" : "تعداد"}: ${faNumber(quantity)}`}
        </Text>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="لغو آخرین افزودن"
        hitSlop={8}
        onPress={onUndo}
        className="min-h-11 flex-row-reverse items-center gap-1 px-2 active:opacity-60"
      >
        <Icon as={Undo2} size={ICON_SIZE.sm} color="link" />
        <Text className="font-medium text-[13px] text-link">لغو</Text>
      </Pressable>
    </FloatingCard>
  );
}

type ScannedPreviewCardProps = {
  code: string;
  isCreating: boolean;
  /** Absent for users who may not create products. */
  onCreate?: (barcode: string) => void;
};

/** Shows a scanned code that belongs to no product of the shop, with a button that creates a product for it. */
export function ScannedPreviewCard({ code, isCreating, onCreate }: ScannedPreviewCardProps) {
  return (
    <FloatingCard className="mx-4">
      <View className="size-11 items-center justify-center rounded-xl bg-surface-secondary">
        <Icon as={Barcode} color="warningText" />
      </View>
      <View className="min-w-0 flex-1">
        <Text className="font-medium">کالایی پیدا نشد</Text>
        <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
          بارکد: <Ltr className="text-[12px] text-muted-foreground">{code}</Ltr>
        </Text>
      </View>
      {onCreate ? (
        <AppButton
          variant="outline"
          icon={Plus}
          label="ساخت محصول جدید"
          accessibilityLabel="ساخت محصول جدید با این بارکد"
          loading={isCreating}
          onPress={() => onCreate(code)}
          className="px-3"
          labelClassName="text-[12px]"
        />
      ) : null}
    </FloatingCard>
  );
}
