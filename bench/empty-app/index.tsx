import { useRouter } from "expo-router";
import { Button } from "heroui-native";
import { View } from "react-native";

export default function FirstScreen() {
  const router = useRouter();
  return (
    <View className="flex-1 bg-background p-4 justify-center">
      <Button onPress={() => router.push("/bare")}>
        <Button.Label>شروع</Button.Label>
      </Button>
    </View>
  );
}
