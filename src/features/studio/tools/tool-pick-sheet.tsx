/*
 * Lists three photo operations in a sheet and reports the one that is tapped. The rows, their
 * texts and the type of the reported value all come from the `TOOLS` table, so a new entry there
 * adds a row and widens the type together.
 */
import { Pressable, View } from "react-native";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { StudioSheet } from "../studio-sheet";
import { RemoveBgToolIcon, StagingToolIcon, VirtualModelToolIcon } from "./tool-icons";

/**
 * The order here is the order on screen. `operation` is also the React key, so it must be unique,
 * and `as const` keeps it a literal instead of a plain string.
 */
const TOOLS = [
  {
    operation: "PRODUCT_STAGING",
    label: "استیج محصول",
    description: "محصول در صحنه تازه یا روی زمینه سفید با سایه",
    icon: StagingToolIcon,
  },
  {
    operation: "REMOVE_BG",
    label: "حذف پس‌زمینه",
    description: "پس‌زمینه شفاف یا سفید",
    icon: RemoveBgToolIcon,
  },
  {
    operation: "VIRTUAL_MODEL",
    label: "مدل مجازی",
    description: "لباس روی تن مدل",
    icon: VirtualModelToolIcon,
  },
] as const;

/**
 * Resolves to "PRODUCT_STAGING", "REMOVE_BG" or "VIRTUAL_MODEL".
 */
export type StudioPhotoOperation = (typeof TOOLS)[number]["operation"];

type StudioToolPickSheetProps = {
  visible: boolean;
  /**
   * Passed on to the sheet; tapping a tool does not call it.
   */
  onClose: () => void;
  /** The sheet stays open until the caller closes it. */
  onPick: (operation: StudioPhotoOperation) => void;
};

/** Lets the user choose what the studio should do with a product photo. */
export function StudioToolPickSheet({ visible, onClose, onPick }: StudioToolPickSheetProps) {
  // The drawings take a colour value and not a class name, so it is read from the theme here.
  const { colors } = useTheme();
  return (
    <StudioSheet visible={visible} onClose={onClose} title="استودیو برای این عکس">
      <View>
        {TOOLS.map(({ operation, label, description, icon: Drawing }) => (
          <Pressable
            key={operation}
            accessibilityRole="button"
            accessibilityLabel={label}
            onPress={() => onPick(operation)}
            className="min-h-[68px] flex-row-reverse items-center gap-3 border-border border-b py-2 active:opacity-60"
          >
            <View className="h-12 w-12 items-center justify-center rounded-xl bg-surface-secondary">
              <Drawing size={28} color={colors.foreground} />
            </View>
            <View className="flex-1">
              <Text className="font-medium text-[15px]">{label}</Text>
              <Text className="text-[12px] text-muted-foreground">{description}</Text>
            </View>
          </Pressable>
        ))}
      </View>
    </StudioSheet>
  );
}
