import Barcode from "lucide-react-native/icons/barcode";
import Flashlight from "lucide-react-native/icons/flashlight";
import { View } from "react-native";
import { withImpact } from "@/ui/haptic";
import {
  MobileScreenHeader,
  MobileScreenHeaderActionButton,
  MobileScreenHeaderCloseAction,
} from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";

export type PickerCamera = { isOpen: boolean; torch: boolean };
export const CAMERA_OFF: PickerCamera = { isOpen: false, torch: false };

type PickerHeaderProps = {
  camera: PickerCamera;
  onCameraChange: (camera: PickerCamera) => void;
  /** Whether the torch can be used, which needs the camera permission. */
  hasTorch: boolean;
  onClose: () => void;
};

export function PickerHeader({ camera, onCameraChange, hasTorch, onClose }: PickerHeaderProps) {
  const { colors } = useTheme();
  const { isOpen, torch } = camera;
  const round = (backgroundColor: string) => ({ borderRadius: 12, backgroundColor });
  return (
    <MobileScreenHeader
      title="افزودن کالا"
      rightAction={<MobileScreenHeaderCloseAction accessibilityLabel="بستن افزودن کالا" onPress={onClose} />}
      leftAction={
        <View className="flex-row gap-2">
          <MobileScreenHeaderActionButton
            accessibilityLabel={isOpen ? "بستن اسکنر بارکد" : "اسکن بارکد"}
            aria-selected={isOpen}
            hitSlop={4}
            onPress={withImpact(() => onCameraChange(isOpen ? CAMERA_OFF : { isOpen: true, torch: false }))}
            style={round(isOpen ? colors.accentSoft : colors.surface2)}
          >
            <Icon as={Barcode} color={isOpen ? "accentSoftForeground" : "foreground"} />
          </MobileScreenHeaderActionButton>
          {isOpen && hasTorch ? (
            <MobileScreenHeaderActionButton
              accessibilityLabel={torch ? "خاموش کردن فلش" : "روشن کردن فلش"}
              hitSlop={4}
              onPress={withImpact(() => onCameraChange({ isOpen, torch: !torch }))}
              style={round(colors.surface2)}
            >
              <Icon as={Flashlight} color={torch ? "warning" : "foreground"} />
            </MobileScreenHeaderActionButton>
          ) : null}
        </View>
      }
    />
  );
}
