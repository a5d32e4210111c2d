import { StyleSheet, View } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";

type ColorSwatchesProps = { colors: readonly string[] };

/** Round swatches, with the first colour on the right. */
export function ColorSwatches({ colors }: ColorSwatchesProps) {
  const { border } = useTheme().colors;
  return (
    <View className="flex-row-reverse gap-1">
      {byPlace(colors).map(({ key, color }) => (
        <View key={key} style={[styles.swatch, { backgroundColor: color, borderColor: border }]} />
      ))}
    </View>
  );
}

/** One strip with the shades side by side. */
export function ToneStrip({ tones }: { tones: readonly string[] }) {
  const { border } = useTheme().colors;
  return (
    <View style={[styles.strip, { borderColor: border }]}>
      {byPlace(tones).map(({ key, color }) => (
        <View key={key} style={{ flex: 1, backgroundColor: color }} />
      ))}
    </View>
  );
}

/** Uses positions as keys, since a palette may contain the same colour twice. */
const byPlace = (colors: readonly string[]) => colors.map((color, place) => ({ key: `${place}`, color }));

const styles = StyleSheet.create({
  swatch: { width: 24, height: 24, borderRadius: 12, borderWidth: StyleSheet.hairlineWidth },
  strip: {
    width: 72,
    height: 24,
    borderRadius: 12,
    borderWidth: StyleSheet.hairlineWidth,
    flexDirection: "row",
    overflow: "hidden",
  },
});
