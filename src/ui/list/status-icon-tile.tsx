import Archive from "lucide-react-native/icons/archive";
import CircleCheck from "lucide-react-native/icons/circle-check";
import CircleMinus from "lucide-react-native/icons/circle-minus";
import CircleX from "lucide-react-native/icons/circle-x";
import SquarePen from "lucide-react-native/icons/square-pen";
import { View } from "react-native";
import { Icon } from "../icon";
import { useTheme } from "../theme/use-theme";

export type RecordStatus = "confirmed" | "active" | "draft" | "inactive" | "archived" | "cancelled";

const ICONS = {
  confirmed: CircleCheck,
  active: CircleCheck,
  draft: SquarePen,
  inactive: CircleMinus,
  archived: Archive,
  cancelled: CircleX,
};

type StatusIconTileProps = { status: RecordStatus; size?: number; radius?: number; iconSize?: number };

/** The tinted square at the right of a list card. Decoration: the card says the state in words. */
export function StatusIconTile({
  status,
  size = 52,
  radius = 16,
  iconSize = Math.round(size * 0.46),
}: StatusIconTileProps) {
  const { colors } = useTheme();
  const tone = {
    good: { fill: `${colors.success}1A`, ink: colors.success },
    bad: { fill: `${colors.danger}1A`, ink: colors.dangerText },
    plain: { fill: colors.surface2, ink: colors.mutedForeground },
  }[status === "confirmed" || status === "active" ? "good" : status === "cancelled" ? "bad" : "plain"];
  return (
    <View
      className="items-center justify-center"
      style={{ width: size, height: size, borderRadius: radius, backgroundColor: tone.fill }}
    >
      <Icon as={ICONS[status]} size={iconSize} color={tone.ink} />
    </View>
  );
}
