import LoaderCircle from "lucide-react-native/icons/loader-circle";
import { type ComponentProps, useEffect } from "react";
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { Icon } from "@/ui/icon";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";

type SpinnerProps = { size: number; color: ComponentProps<typeof Icon>["color"] };

export function Spinner({ size, color }: SpinnerProps) {
  const turn = useSharedValue(0);
  const reducedMotion = useReducedMotion();
  useEffect(() => {
    if (reducedMotion) return;
    turn.set(withRepeat(withTiming(360, { duration: 2 * MOTION_TIMING.ambient, easing: Easing.linear }), -1));
    return () => {
      cancelAnimation(turn);
      turn.set(0);
    };
  }, [turn, reducedMotion]);
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${turn.get()}deg` }] }));
  return (
    <Animated.View style={[{ width: size, height: size }, turned]}>
      <Icon as={LoaderCircle} size={size} color={color} />
    </Animated.View>
  );
}
