/*
 * Renders the header shared by the loading, error and loaded states of the invoice screen. The
 * parent controls the buttons by passing handlers: without onMore or onSend the matching button is
 * not rendered, which is how the loading state shows a bare header. The back button is present in
 * every case.
 */
import { Stack } from "expo-router";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import Send from "lucide-react-native/icons/send";
import { View } from "react-native";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader, MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { useSafeBack } from "@/ui/use-safe-back";

type InvoiceHeaderProps = { onMore?: () => void; onSend?: () => void };

export function InvoiceHeader({ onMore, onSend }: InvoiceHeaderProps) {
  const goBack = useSafeBack("/(tabs)/manage");
  // Stack.Screen draws nothing here; it sets the route's title, while MobileScreenHeader draws the
  // visible heading with its own text.
  return (
    <>
      <Stack.Screen options={{ title: "فاکتور" }} />
      <MobileScreenHeader
        title="جزئیات فاکتور"
        rightAction={<HeaderBackButton onPress={goBack} />}
        leftAction={
          <View className="flex-row gap-1">
            {onMore ? (
              <MobileScreenHeaderActionButton accessibilityLabel="عملیات فاکتور" hitSlop={2} onPress={onMore}>
                <Icon as={Ellipsis} size={ICON_SIZE.lg} />
              </MobileScreenHeaderActionButton>
            ) : null}
            {onSend ? (
              <MobileScreenHeaderActionButton accessibilityLabel="ارسال فاکتور" hitSlop={2} onPress={onSend}>
                <Icon as={Send} />
              </MobileScreenHeaderActionButton>
            ) : null}
          </View>
        }
      />
    </>
  );
}
