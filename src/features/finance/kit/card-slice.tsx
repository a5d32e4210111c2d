import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/ui/cn";

type CardSliceProps = { isFirst?: boolean; isLast?: boolean; children: ReactNode };

/**
 * One row's part of a card around several rows of a list. Each row draws its own part, because a list that recycles its
 * rows cannot draw the card in one piece.
 */
export function CardSlice({ isFirst = false, isLast = false, children }: CardSliceProps) {
  return (
    <View
      className={cn(
        "mx-4 overflow-hidden border-border border-x bg-surface",
        isFirst && "rounded-t-2xl border-t",
        isLast && "rounded-b-2xl border-b",
      )}
    >
      {children}
    </View>
  );
}
