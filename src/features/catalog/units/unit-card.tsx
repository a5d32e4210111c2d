/*
 * Shows a unit as a card, with its label as the title and notes for its type and base unit.
 */
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import Network from "lucide-react-native/icons/network";
import Tag from "lucide-react-native/icons/tag";
import { View } from "react-native";
import type { Unit } from "@/records/units";
import { CardIconTile, CardNote, RecordCard } from "@/ui/list/record-card";
import { unitTypeWord } from "./unit-type-words";

/**
 * A type without a known word is shown as its raw code. The type does not shrink, so only the base
 * unit's label can give way when space is short.
 */
export function UnitCard({ unit, onPress }: { unit: Unit; onPress: () => void }) {
  return (
    <RecordCard tile={<CardIconTile icon={ArrowLeftRight} />} title={unit.typeLabel} onPress={onPress}>
      <View className="flex-row-reverse gap-3">
        <View className="shrink-0">
          <CardNote icon={Tag} text={unitTypeWord(unit.type) ?? unit.type} />
        </View>
        <CardNote icon={Network} text={unit.baseUnitLabel} />
      </View>
    </RecordCard>
  );
}
