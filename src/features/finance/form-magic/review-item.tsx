/*
 * Shows one value that needs checking as a small card: title, message and, when there are options,
 * a wrapping row of buttons. It holds no state. A press passes the whole option object to
 * `onPick`, and the card changes only when the parent passes a different item.
 */
import { Pressable, View } from "react-native";
import { Text } from "@/ui/text";
import type { FormMagicOption, FormMagicReviewItem } from "./plan";

type ReviewItemProps = { item: FormMagicReviewItem; onPick: (option: FormMagicOption) => void };

/** A value that the user has to check, with the options to pick from, if any. */
export function ReviewItem({ item: { title, message, options }, onPick }: ReviewItemProps) {
  // An empty `options` leaves only the title and message. Option ids serve as keys, so they must
  // be unique within one item. Long labels are cut to one line, but the accessibility label keeps
  // the full text.
  return (
    <View className="gap-1.5 rounded-xl bg-surface-secondary p-3">
      <Text className="font-medium text-[13px] text-warning-text">{title}</Text>
      <Text className="text-[13px]">{message}</Text>
      {options.length > 0 ? (
        <View className="flex-row-reverse flex-wrap gap-2 pt-1">
          {options.map((option) => (
            <Pressable
              key={option.id}
              accessibilityRole="button"
              accessibilityLabel={`انتخاب ${option.label}`}
              onPress={() => onPick(option)}
              className="min-h-11 max-w-full justify-center rounded-xl border border-border bg-surface px-3 py-1.5 active:bg-accent-soft"
            >
              <Text numberOfLines={1} className="font-medium text-[13px]">
                {option.label}
              </Text>
              {option.hint ? (
                <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
                  {option.hint}
                </Text>
              ) : null}
            </Pressable>
          ))}
        </View>
      ) : null}
    </View>
  );
}
