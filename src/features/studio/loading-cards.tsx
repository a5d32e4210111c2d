import { View } from "react-native";
import { Bar, LoadingGroup } from "@/ui/list/skeleton";

type LoadingCardsProps = {
  label: string;
  width: number;
  height: number;
  /** The room of what will be written below the pictures. */
  textHeight: number;
};

/** Keeps the place of a row of pictures, so that nothing below it moves when they come. */
export const LoadingCards = ({ label, width, height, textHeight }: LoadingCardsProps) => (
  <LoadingGroup label={label} className="flex-row-reverse gap-2.5 overflow-hidden px-4">
    {[1, 2, 3, 4].map((card) => (
      <View key={card} style={{ width, height, marginBottom: textHeight }}>
        <Bar className="h-full w-full rounded-2xl" />
      </View>
    ))}
  </LoadingGroup>
);
