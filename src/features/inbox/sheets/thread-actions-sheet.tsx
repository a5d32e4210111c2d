import Check from "lucide-react-native/icons/check";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Clock from "lucide-react-native/icons/clock";
import Pencil from "lucide-react-native/icons/pencil";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Tag from "lucide-react-native/icons/tag";
import User from "lucide-react-native/icons/user";
import UserPlus from "lucide-react-native/icons/user-plus";
import Users from "lucide-react-native/icons/users";
import { View } from "react-native";
import type { ConversationSummary, TeamMember } from "@/domain/inbox/records";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { ConversationAction } from "../conversation-actions";
import { STATUS_LABELS } from "../texts";
import { InboxSheet } from "./inbox-sheet";
import { ROW, Section } from "./rows";
import { inThreeHours, tomorrowAtNine } from "./snooze-times";

export type ThreadAction =
  { type: "note" } | { type: "tags" } | Extract<ConversationAction, { type: "assign" | "status" }>;

type ThreadActionsSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  conversation: ConversationSummary;
  myAdminId: number | null;
  members: readonly TeamMember[];
  canReply: boolean;
  canAssign: boolean;
  onAction: (action: ThreadAction) => void;
};

/** Actions on a conversation besides replying: add a note, change its tags, assignee or status. */
export function ThreadActionsSheet(props: ThreadActionsSheetProps) {
  const { isOpen, onClose, canReply, canAssign, onAction } = props;
  const choose = (action: ThreadAction) => {
    onClose();
    onAction(action);
  };
  return (
    <InboxSheet isOpen={isOpen} onClose={onClose} title="کارهای گفتگو">
      {canReply ? (
        <Section title="یادداشت و برچسب">
          <Row
            icon={Pencil}
            label="یادداشت داخلی"
            hint="فقط همکاران می‌بینند"
            onPress={() => choose({ type: "note" })}
          />
          <Row
            icon={Tag}
            label="برچسب‌ها"
            hint="افزودن یا برداشتن برچسب"
            onPress={() => choose({ type: "tags" })}
          />
        </Section>
      ) : null}
      {canAssign ? <AssigneeSection {...props} onAction={choose} /> : null}
      {canReply ? <StatusSection {...props} onAction={choose} /> : null}
      {canReply || canAssign ? null : (
        <Text className="py-8 text-center text-muted-foreground">شما فقط می‌توانید گفتگوها را ببینید.</Text>
      )}
    </InboxSheet>
  );
}

function AssigneeSection({ conversation, myAdminId, members, onAction }: ThreadActionsSheetProps) {
  const { assigneeAdminId = null } = conversation;
  const assign = (adminId: number | null) => onAction({ type: "assign", assigneeAdminId: adminId });
  return (
    <Section title="مسئول گفتگو">
      {myAdminId === null ? null : (
        <Row
          icon={User}
          label="به خودم بسپار"
          isMarked={assigneeAdminId === myAdminId}
          onPress={() => assign(myAdminId)}
        />
      )}
      {members
        .filter(({ id }) => id !== myAdminId)
        .map(({ id, name }) => (
          <Row
            key={id}
            icon={UserPlus}
            label={`سپردن به ${name}`}
            isMarked={assigneeAdminId === id}
            onPress={() => assign(id)}
          />
        ))}
      {assigneeAdminId === null ? null : (
        <Row icon={Users} label="برداشتن مسئول" onPress={() => assign(null)} />
      )}
    </Section>
  );
}

function StatusSection({ conversation: { status }, onAction }: ThreadActionsSheetProps) {
  const snooze = (until: Date) =>
    onAction({ type: "status", status: "SNOOZED", snoozedUntil: until.toISOString() });
  return (
    <Section title="وضعیت">
      {status === "OPEN" ? null : (
        <Row
          icon={RefreshCw}
          label="باز کردن دوباره"
          onPress={() => onAction({ type: "status", status: "OPEN" })}
        />
      )}
      <Row
        icon={Clock}
        label={STATUS_LABELS.PENDING}
        hint="منتظر جواب مشتری"
        isMarked={status === "PENDING"}
        onPress={() => onAction({ type: "status", status: "PENDING" })}
      />
      <Row icon={Clock} label="تعویق تا ۳ ساعت دیگر" onPress={() => snooze(inThreeHours())} />
      <Row icon={Clock} label="تعویق تا فردا ساعت ۹" onPress={() => snooze(tomorrowAtNine())} />
      <Row
        icon={CircleCheck}
        label="بستن گفتگو"
        hint="پیام بعدی مشتری دوباره بازش می‌کند"
        isMarked={status === "RESOLVED"}
        onPress={() => onAction({ type: "status", status: "RESOLVED" })}
      />
    </Section>
  );
}

type RowProps = {
  icon: IconComponent;
  label: string;
  hint?: string;
  isMarked?: boolean;
  onPress: () => void;
};

const Row = ({ icon, label, hint, isMarked = false, onPress }: RowProps) => (
  <AnimatedPressable
    accessibilityRole="button"
    accessibilityLabel={hint ? `${label}، ${hint}` : label}
    aria-selected={isMarked}
    onPress={onPress}
    className={ROW}
  >
    <View className="size-9 items-center justify-center rounded-xl bg-accent-soft">
      <Icon as={icon} size={ICON_SIZE.sm} color="accentSoftForeground" />
    </View>
    <View className="min-w-0 flex-1">
      <Text numberOfLines={1} className="font-medium">
        {label}
      </Text>
      {hint ? <Text className="text-[12px] text-muted-foreground">{hint}</Text> : null}
    </View>
    {isMarked ? <Icon as={Check} color="link" /> : null}
  </AnimatedPressable>
);
