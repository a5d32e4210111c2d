import { ActivityIndicator } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type StepButtonProps = {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  loading?: boolean;
  icon?: IconComponent;
};

const LOOK = {
  primary: { box: "bg-action", ink: "actionForeground" },
  secondary: { box: "mt-1 border border-border", ink: "foreground" },
} as const;

/** The next step. */
export const ShopStartPrimaryButton = (props: StepButtonProps) => <StepButton look="primary" {...props} />;

/** The other of two ways on. */
export const ShopStartSecondaryButton = (props: StepButtonProps) => (
  <StepButton look="secondary" {...props} />
);

function StepButton({
  look,
  label,
  onPress,
  disabled = false,
  loading = false,
  icon,
}: StepButtonProps & { look: keyof typeof LOOK }) {
  const { colors } = useTheme();
  const { box, ink } = LOOK[look];
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={loading}
      disabled={disabled || loading}
      onPress={onPress}
      className={cn("min-h-[52px] flex-row-reverse items-center justify-center gap-2 rounded-xl px-4", box)}
      // A busy button is still the one that was pressed.
      style={disabled && !loading ? OFF : undefined}
    >
      {loading ? (
        <ActivityIndicator size="small" color={colors[ink]} />
      ) : (
        <>
          {icon ? <Icon as={icon} size={ICON_SIZE.md} color={ink} /> : null}
          <Text className="text-center font-bold text-[16px]" style={{ color: colors[ink] }}>
            {label}
          </Text>
        </>
      )}
    </AnimatedPressable>
  );
}

/** The way out. */
export const ShopStartQuietButton = ({
  label,
  onPress,
  disabled = false,
}: Pick<StepButtonProps, "label" | "onPress" | "disabled">) => (
  <AnimatedPressable
    accessibilityRole="button"
    accessibilityLabel={label}
    disabled={disabled}
    onPress={onPress}
    className="min-h-11 justify-center"
    style={disabled ? OFF : undefined}
  >
    <Text className="text-center font-medium text-muted-foreground">{label}</Text>
  </AnimatedPressable>
);

const OFF = { opacity: 0.55 };
