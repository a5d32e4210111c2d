import Hammer from "lucide-react-native/icons/hammer";
import { View } from "react-native";
import { EmptyState } from "./empty-state";
import { useSafeBack } from "./use-safe-back";

/** Where a part of the app will stand that does not exist yet. */
export function NotBuiltYet() {
  const goBack = useSafeBack();
  return (
    <View className="flex-1 justify-center bg-background">
      <EmptyState icon={Hammer} title="این بخش هنوز آماده نیست." actionLabel="بازگشت" onAction={goBack} />
    </View>
  );
}
