import { useNavigation } from "expo-router";
import { useSubmitOnce } from "./use-submit-once";

/**
 * For a submission that ends by leaving the screen: its buttons can still be pressed while it slides away, and a
 * second press must neither send again nor go back twice.
 */
export function useScreenSubmit<Args extends unknown[], Result>(submit: (...args: Args) => Promise<Result>) {
  const navigation = useNavigation();
  return useSubmitOnce(async (...args: Args) => {
    if (navigation.isFocused()) await submit(...args);
  });
}
