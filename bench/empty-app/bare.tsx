import { View } from "react-native";

export default function BareScreen() {
  return <View accessibilityLabel="صفحهٔ خالی" className="flex-1 bg-background" />;
}
