import Archive from "lucide-react-native/icons/archive";
import CircleCheck from "lucide-react-native/icons/circle-check";
import CircleMinus from "lucide-react-native/icons/circle-minus";
import CircleX from "lucide-react-native/icons/circle-x";
import SquarePen from "lucide-react-native/icons/square-pen";
import { View } from "react-native";
import { Icon, type IconComponent } from "../icon";
import { useTheme } from "../theme/use-theme";

export type RecordStatus = "confirmed" | "active" | "draft" | "inactive" | "archived" | "cancelled";

const MARKS = {
  confirmed: CircleCheck,
  active: CircleCheck,
  draft: SquarePen,
  inactive: CircleMinus,
  archived: Archive,
  cancelled: CircleX,
};

type StatusIconTileProps = {
  status: RecordStatus;
  /** Shows the kind of record; replaces the green tick of confirmed and active records only. */
  icon?: IconComponent;
  size?: number;
  radius?: number;
  iconSize?: number;
};

/**
 * A tinted square with an icon for the status or kind of a record. Screen readers skip the icon, so callers must also
 * state the status in words.
 */
export function StatusIconTile({
  status,
  icon,
  size = 52,
  radius = 16,
  iconSize = Math.round(size * 0.46),
}: StatusIconTileProps) {
  const { colors } = useTheme();
  const isOrdinary = status === "confirmed" || status === "active";
  const picture = isOrdinary ? icon : undefined;
  const tone = picture
    ? { fill: colors.accentSoft, ink: colors.accentSoftForeground }
    : isOrdinary
      ? { fill: `${colors.success}1A`, ink: colors.success }
      : status === "cancelled"
        ? { fill: `${colors.danger}1A`, ink: colors.dangerText }
        : { fill: colors.surface2, ink: colors.mutedForeground };
  return (
    <View
      className="items-center justify-center"
      style={{ width: size, height: size, borderRadius: radius, backgroundColor: tone.fill }}
    >
      <Icon as={picture ?? MARKS[status]} size={iconSize} color={tone.ink} />
    </View>
  );
}
