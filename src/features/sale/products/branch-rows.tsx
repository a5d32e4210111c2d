/*
 * Draws the branches as a radio group and reports the branch that was tapped. It keeps no
 * selection of its own: the mark follows branchId, so it moves only when the parent passes a new
 * one.
 */
import Check from "lucide-react-native/icons/check";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

export type Branch = { id: number; name: string };

type BranchRowsProps = {
  branches: readonly Branch[];
  /**
   * If no branch has this id, no row is marked.
   */
  branchId: number;
  /**
   * Also called for the row that is already selected, so a caller that must ignore such a tap has
   * to compare the ids itself.
   */
  onPress: (branch: Branch) => void;
  className?: string;
};

export function BranchRows({ branches, branchId, onPress, className }: BranchRowsProps) {
  return (
    <View accessibilityRole="radiogroup" className={className}>
      {branches.map((branch, index) => (
        <Pressable
          key={branch.id}
          accessibilityRole="radio"
          aria-checked={branch.id === branchId}
          onPress={withSelection(() => onPress(branch))}
          className={cn(
            "min-h-12 flex-row-reverse items-center gap-3 py-2.5 active:opacity-70",
            index > 0 && "border-separator border-t",
          )}
        >
          <Text numberOfLines={1} className={cn("flex-1", branch.id === branchId && "font-medium")}>
            {branch.name}
          </Text>
          {branch.id === branchId ? <Icon as={Check} color="accent" /> : null}
        </Pressable>
      ))}
    </View>
  );
}
