import { Button } from "heroui-native";
import { View } from "react-native";

export default function OnlyScreen() {
  return (
    <View className="flex-1 bg-background p-4 justify-center">
      <Button>
        <Button.Label>شروع</Button.Label>
      </Button>
    </View>
  );
}
