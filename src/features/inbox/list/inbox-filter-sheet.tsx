import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { CHANNEL_KINDS, type ConversationTag } from "@/domain/inbox/records";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { useOnOpen } from "@/ui/sheet/use-on-open";
import { Text } from "@/ui/text";
import { InboxSheet } from "../sheets/inbox-sheet";
import { CHANNEL_LABELS, STATUS_LABELS } from "../texts";
import { DEFAULT_FILTER_VALUE, type FilterValue, STATUSES, toggled } from "./filter-value";

type InboxFilterSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  value: FilterValue;
  tags: readonly ConversationTag[];
  onApply: (value: FilterValue) => void;
};

/** Lets the user filter the conversation list. The list does not change until the user taps "اعمال". */
export function InboxFilterSheet({ isOpen, onClose, value, tags, onApply }: InboxFilterSheetProps) {
  const [draft, setDraft] = useState(value);
  useOnOpen(isOpen, () => setDraft(value));
  const { needsReply, statuses, channel, tagIds, unreadOnly } = draft;
  const change = (fields: Partial<FilterValue>) => setDraft((last) => ({ ...last, ...fields }));
  return (
    <InboxSheet
      isOpen={isOpen}
      onClose={onClose}
      title="فیلتر گفتگوها"
      primaryLabel="اعمال"
      onPrimaryPress={() => {
        onApply(draft);
        onClose();
      }}
    >
      <Section label="پاسخ">
        <ChoiceChip label="همه" selected={!needsReply} onPress={() => change({ needsReply: false })} />
        <ChoiceChip label="منتظر پاسخ" selected={needsReply} onPress={() => change({ needsReply: true })} />
      </Section>
      <Section label="وضعیت" hint="هیچ‌کدام انتخاب نشود یعنی همهٔ وضعیت‌ها.">
        {STATUSES.map((status) => (
          <ChoiceChip
            key={status}
            label={STATUS_LABELS[status]}
            selected={statuses.includes(status)}
            onPress={() => change({ statuses: toggled(statuses, status) })}
          />
        ))}
      </Section>
      <Section label="کانال">
        <ChoiceChip
          label="همهٔ کانال‌ها"
          selected={channel === null}
          onPress={() => change({ channel: null })}
        />
        {CHANNEL_KINDS.map((kind) => (
          <ChoiceChip
            key={kind}
            label={CHANNEL_LABELS[kind]}
            selected={channel === kind}
            onPress={() => change({ channel: kind })}
          />
        ))}
      </Section>
      {tags.length > 0 ? (
        <Section label="برچسب" hint="گفتگوهایی که هرکدام از برچسب‌های انتخاب‌شده را دارند.">
          {tags.map(({ id, name }) => (
            <ChoiceChip
              key={id}
              label={name}
              selected={tagIds.includes(id)}
              onPress={() => change({ tagIds: toggled(tagIds, id) })}
            />
          ))}
        </Section>
      ) : null}
      <Section label="خوانده‌شدن">
        <ChoiceChip label="همه" selected={!unreadOnly} onPress={() => change({ unreadOnly: false })} />
        <ChoiceChip
          label="فقط خوانده‌نشده"
          selected={unreadOnly}
          onPress={() => change({ unreadOnly: true })}
        />
      </Section>
      <View className="flex-row-reverse">
        <ChoiceChip
          label="بازگشت به پیش‌فرض"
          selected={false}
          onPress={() => setDraft(DEFAULT_FILTER_VALUE)}
        />
      </View>
    </InboxSheet>
  );
}

type SectionProps = { label: string; hint?: string; children: ReactNode };

const Section = ({ label, hint, children }: SectionProps) => (
  <View className="gap-2">
    <Text accessibilityRole="header" className="font-bold text-[14px]">
      {label}
    </Text>
    {hint ? <Text className="text-[12px] text-muted-foreground">{hint}</Text> : null}
    <View className="flex-row-reverse flex-wrap gap-2">{children}</View>
  </View>
);
