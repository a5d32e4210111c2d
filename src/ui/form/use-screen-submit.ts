import { useNavigation } from "expo-router";
import { useSubmitOnce } from "./use-submit-once";

/**
 * Like `useSubmitOnce`, for a submission that ends by leaving the screen. The buttons can still be pressed while the
 * screen slides away, and such a press must neither send again nor go back twice.
 */
export function useScreenSubmit<Args extends unknown[], Result>(submit: (...args: Args) => Promise<Result>) {
  const navigation = useNavigation();
  return useSubmitOnce(async (...args: Args) => {
    if (navigation.isFocused()) await submit(...args);
  });
}
