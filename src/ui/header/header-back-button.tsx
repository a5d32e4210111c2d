import ArrowRight from "lucide-react-native/icons/arrow-right";
import { ICON_SIZE, Icon } from "../icon";
import { MobileScreenHeaderActionButton } from "./screen-header";

/** The back button, for the right slot of a pushed screen's header. */
export function HeaderBackButton({ onPress, disabled }: { onPress: () => void; disabled?: boolean }) {
  return (
    <MobileScreenHeaderActionButton accessibilityLabel="بازگشت" onPress={onPress} disabled={disabled}>
      <Icon as={ArrowRight} size={ICON_SIZE.lg} />
    </MobileScreenHeaderActionButton>
  );
}
