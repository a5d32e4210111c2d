import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import Undo2 from "lucide-react-native/icons/undo-2";
import X from "lucide-react-native/icons/x";
import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import { nameParts } from "@/domain/catalog/name-parts";
import { faNumber } from "@/domain/text/fa-number";
import { isolateLtr } from "@/domain/text/persian";
import { ProductThumbnail } from "@/records/products/product-thumbnail";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { QuantityStepper } from "../kit/quantity-stepper";
import type { SaleScanResult } from "./scan-result";

type ResultOf<Kind extends SaleScanResult["kind"]> = Extract<SaleScanResult, { kind: Kind }>;

type SaleScanResultCardProps = {
  result: SaleScanResult;
  /** Quantity of the scanned variant in the cart. */
  quantity: number;
  onIncrement: (variantId: number) => void;
  onDecrement: (variantId: number) => void;
  onUndo: () => void;
  onDismiss: () => void;
  onCreateProduct: (code: string) => void;
  onSearchCode: (code: string) => void;
  onOpenProduct: (productId: number) => void;
  onRetry: () => void;
};

const NOTICES = {
  "no-branch": "برای اسکن، ابتدا شعبه را انتخاب کنید",
  full: "اسکن‌ها زیاد شد؛ چند لحظه صبر کنید",
};

/** The result of the last scan, displayed over the camera preview. */
export function SaleScanResultCard(props: SaleScanResultCardProps) {
  const { result, onDismiss } = props;
  const close = <IconButton icon={X} label="بستن" hitSlop={8} onPress={onDismiss} />;
  switch (result.kind) {
    case "added":
      return <AddedCard {...props} result={result} close={close} />;
    case "not-found":
      return (
        <Card title="کالایی با این بارکد پیدا نشد" subtitle={isolateLtr(shortened(result.code))} isCode>
          <ActionButton label="ساخت کالا" primary onPress={() => props.onCreateProduct(result.code)} />
          <ActionButton label="جستجو" onPress={() => props.onSearchCode(result.code)} />
          {close}
        </Card>
      );
    case "unavailable": {
      const reason =
        result.reason === "inactive" ? "این کالا غیرفعال است و فروخته نمی‌شود" : "این کالا قیمت ندارد";
      return (
        <Card title={result.name} subtitle={reason} isWarning>
          <ActionButton label="باز کردن کالا" onPress={() => props.onOpenProduct(result.productId)} />
          {close}
        </Card>
      );
    }
    case "failed":
      return (
        <Card title="کالا پیدا نشد؛ اتصال برقرار نیست" subtitle={result.message} iconColor="danger">
          <ActionButton label="دوباره" primary onPress={props.onRetry} />
          {close}
        </Card>
      );
    default:
      return <Card title={NOTICES[result.kind]}>{close}</Card>;
  }
}

type AddedCardProps = SaleScanResultCardProps & { result: ResultOf<"added">; close: ReactNode };

function AddedCard({ result, quantity, onIncrement, onDecrement, onUndo, close }: AddedCardProps) {
  const { variantId, outOfStock, unitLabel } = result;
  const inCart = ["در سبد:", faNumber(quantity), unitLabel].filter(Boolean).join(" ");
  const stocked = outOfStock ? "موجودی این شعبه صفر است" : inCart;
  return (
    <Card
      leading={<ProductThumbnail uri={result.imageUrl} className="size-9 rounded-lg" />}
      {...nameParts(result.name)}
      subtitle={quantity > 0 ? stocked : "از سبد حذف شد"}
      isWarning={outOfStock}
    >
      {quantity > 0 ? (
        <>
          <QuantityStepper
            quantity={quantity}
            removesLast
            onPicture
            onIncrement={() => onIncrement(variantId)}
            onDecrement={() => onDecrement(variantId)}
          />
          <IconButton icon={Undo2} label="برگرداندن این اسکن" hitSlop={6} onPress={onUndo} />
        </>
      ) : (
        close
      )}
    </Card>
  );
}

const WHOLE_CODE_LENGTH = 22;
const shortened = (code: string) =>
  code.length <= WHOLE_CODE_LENGTH ? code : `${code.slice(0, 10)}…${code.slice(-8)}`;

type CardProps = {
  leading?: ReactNode;
  iconColor?: string;
  title: string;
  /** Colour, size or the like, which distinguishes the variants of a product. */
  variant?: string | null;
  subtitle?: string;
  isWarning?: boolean;
  /** The subtitle is a product code, which is written left to right. */
  isCode?: boolean;
  children: ReactNode;
};

function Card(props: CardProps) {
  const { leading, iconColor = "warning", title, variant, subtitle, isWarning, isCode, children } = props;
  const { colors } = useTheme();
  return (
    <View
      accessibilityLiveRegion="polite"
      className="min-h-[52px] flex-row-reverse items-center gap-1.5 rounded-2xl bg-black/75 px-2.5 py-2"
    >
      {leading ?? <Icon as={TriangleAlert} size={ICON_SIZE.sm} color={iconColor} />}
      <View className="min-w-0 flex-1 px-0.5">
        <Text numberOfLines={variant ? 1 : 2} className="font-medium text-[13px] text-white">
          {title}
        </Text>
        {variant ? (
          <Text numberOfLines={1} className="text-[12px] text-white">
            {variant}
          </Text>
        ) : null}
        {subtitle ? (
          <Text
            numberOfLines={1}
            className="font-num text-[12px] text-white/70"
            style={[isWarning && { color: colors.warning }, isCode && { writingDirection: "ltr" }]}
          >
            {subtitle}
          </Text>
        ) : null}
      </View>
      {children}
    </View>
  );
}

type ActionButtonProps = { label: string; primary?: boolean; onPress: () => void };

function ActionButton({ label, primary = false, onPress }: ActionButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={4}
      onPress={onPress}
      className={cn(
        "h-9 justify-center rounded-xl border px-2 active:opacity-70",
        primary ? "border-accent bg-accent" : "border-white/40",
      )}
    >
      <Text className={cn("font-medium text-[12px]", primary ? "text-accent-foreground" : "text-white")}>
        {label}
      </Text>
    </Pressable>
  );
}

type IconButtonProps = { icon: IconComponent; label: string; hitSlop: number; onPress: () => void };

function IconButton({ icon, label, hitSlop, onPress }: IconButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={hitSlop}
      onPress={onPress}
      className="h-9 w-6 items-center justify-center active:opacity-70"
    >
      <Icon as={icon} size={ICON_SIZE.md} color="#FFFFFF" />
    </Pressable>
  );
}
