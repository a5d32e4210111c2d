/*
 * Shows a branch as a list card with at most one note under its name. The parent's name takes
 * precedence, so the address appears only on a branch without a parent record.
 */
import Building2 from "lucide-react-native/icons/building-2";
import CornerDownLeft from "lucide-react-native/icons/corner-down-left";
import MapPin from "lucide-react-native/icons/map-pin";
import type { Branch } from "@/records/branches/api";
import { CardIconTile, CardNote, RecordCard } from "@/ui/list/record-card";

export function BranchCard({ branch, onPress }: { branch: Branch; onPress: () => void }) {
  return (
    <RecordCard tile={<CardIconTile icon={Building2} />} title={branch.name} onPress={onPress}>
      {branch.parent ? (
        <CardNote icon={CornerDownLeft} text={`زیرمجموعه ${branch.parent.name}`} />
      ) : branch.address ? (
        <CardNote icon={MapPin} text={branch.address} />
      ) : null}
    </RecordCard>
  );
}
