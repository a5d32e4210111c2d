import ChevronDown from "lucide-react-native/icons/chevron-down";
import ScanLine from "lucide-react-native/icons/scan-line";
import { Pressable, View } from "react-native";
import { withSelection } from "@/ui/haptic";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader, MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type ProductsHeaderProps = {
  onBack: () => void;
  isScanning: boolean;
  onToggleScanner: () => void;
  /** Undefined while the sale has no branch. */
  branchName?: string;
  onChooseBranch: () => void;
};

export function ProductsHeader(props: ProductsHeaderProps) {
  const { onBack, isScanning, onToggleScanner, branchName, onChooseBranch } = props;
  const { colors } = useTheme();
  return (
    <View>
      <MobileScreenHeader
        title={branchName ? undefined : "سفارش جدید"}
        rightAction={<HeaderBackButton onPress={onBack} />}
        leftAction={
          <MobileScreenHeaderActionButton
            accessibilityLabel={isScanning ? "بستن دوربین اسکن" : "اسکن بارکد"}
            aria-selected={isScanning}
            onPress={withSelection(onToggleScanner)}
            style={{ borderRadius: 12, backgroundColor: isScanning ? colors.accent : colors.accentSoft }}
          >
            <Icon as={ScanLine} color={isScanning ? "accentForeground" : "accentSoftForeground"} />
          </MobileScreenHeaderActionButton>
        }
      />
      {branchName ? (
        // Laid over the header, because the header's own title area ignores taps.
        <View pointerEvents="box-none" className="absolute inset-x-[72px] bottom-2 h-12 items-center">
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`شعبه سفارش: ${branchName}`}
            hitSlop={4}
            onPress={withSelection(onChooseBranch)}
            className="max-w-full items-center active:opacity-70"
          >
            <Text
              accessibilityRole="header"
              maxFontSizeMultiplier={1.5}
              className="font-medium text-[16px] leading-[26px]"
            >
              سفارش جدید
            </Text>
            <View className="max-w-[150px] flex-row-reverse items-center gap-1 rounded-full bg-surface-tertiary px-2">
              <Text
                numberOfLines={1}
                maxFontSizeMultiplier={1.5}
                className="shrink text-[12px] leading-[20px]"
              >
                {branchName}
              </Text>
              <Icon as={ChevronDown} size={ICON_SIZE.xs} color="foreground" />
            </View>
          </Pressable>
        </View>
      ) : null}
    </View>
  );
}
