/*
 * Draws a header with a fixed title, a back button that uses `useSafeBack`, and a second line that
 * is left out when `subtitle` is missing or empty, as on the review page until the product's name
 * has loaded.
 */
import { View } from "react-native";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";

/** The header of both enrichment screens. */
export function EnrichmentHeader({ subtitle }: { subtitle?: string }) {
  const goBack = useSafeBack();
  return (
    <MobileScreenHeader
      rightAction={<HeaderBackButton onPress={goBack} />}
      sideSlotWidth={48}
      centerContent={
        <View className="items-center">
          <Text accessibilityRole="header" numberOfLines={1} className="text-center font-medium text-[16px]">
            تکمیل خودکار کالا
          </Text>
          {subtitle ? (
            <Text numberOfLines={1} className="text-center text-[12px] text-muted-foreground">
              {subtitle}
            </Text>
          ) : null}
        </View>
      }
    />
  );
}
