/*
 * Draws a work basket: status tabs, a summary and the tasks of the selected status. WorkBasketPage
 * holds the selected status and the id of the expanded task. The status goes through withStatus,
 * and the resulting list feeds both Summary and the cards, so the count above always matches the
 * cards below. Tabs and cards hold no state of their own; they report taps to the page, which then
 * renders again.
 */
import CheckCheck from "lucide-react-native/icons/check-check";
import Funnel from "lucide-react-native/icons/funnel";
import { useState } from "react";
import { Pressable, ScrollView, View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { FilterRow } from "@/ui/list/filter-bar";
import { Text } from "@/ui/text";
import { SampleHeader } from "./sample-header";
import { TaskCard } from "./task-card";
import { TASK_STATUSES, TASKS, type Task, type TaskStatus } from "./work-basket-tasks";

/**
 * Keeps the order of TASKS and returns a new array on each call. For "pending" it gives tasks 1
 * and 2; a status without tasks gives an empty array.
 */
const withStatus = (status: TaskStatus) => TASKS.filter((task) => task.status === status);

/**
 * The tabs come from the keys of TASK_STATUSES, in the order they are declared there. Object.keys
 * is typed as string[], hence the cast to TaskStatus[].
 */
export function WorkBasketPage() {
  const [status, setStatus] = useState<TaskStatus>("pending");
  // Holds a single id, so opening one card closes the one open before, and tapping the open card
  // sets null. Changing tabs leaves it alone: a card left open is still open when its tab is
  // selected again.
  const [expandedId, setExpandedId] = useState<string | null>(null);
  const tasks = withStatus(status);
  return (
    <View className="flex-1 bg-background">
      <SampleHeader
        title="کارتابل"
        note="مدیریت وظایف و کارها"
        actions={
          <View
            accessibilityRole="button"
            accessibilityLabel="فیلتر"
            className="size-10 items-center justify-center rounded-xl border border-border"
          >
            <Icon as={Funnel} />
          </View>
        }
      />
      <FilterRow>
        {(Object.keys(TASK_STATUSES) as TaskStatus[]).map((one) => (
          <StatusTab key={one} status={one} isSelected={one === status} onPress={() => setStatus(one)} />
        ))}
      </FilterRow>
      <Summary status={status} tasks={tasks} />
      <ScrollView contentContainerClassName="gap-3 px-4 pb-6">
        {tasks.length === 0 ? (
          <EmptyState
            icon={CheckCheck}
            title="همه کارها انجام شده!"
            message="در این بخش وظیفه‌ای وجود ندارد"
          />
        ) : (
          tasks.map((task) => (
            <TaskCard
              key={task.id}
              task={task}
              isExpanded={task.id === expandedId}
              onPress={() => setExpandedId(task.id === expandedId ? null : task.id)}
            />
          ))
        )}
      </ScrollView>
    </View>
  );
}

type StatusTabProps = { status: TaskStatus; isSelected: boolean; onPress: () => void };

function StatusTab({ status, isSelected, onPress }: StatusTabProps) {
  // Counts the tasks of this tab's own status, not of the selected one, so inactive tabs show
  // their numbers too. The badge is left out at 0.
  const count = withStatus(status).length;
  return (
    <Pressable
      accessibilityRole="tab"
      aria-selected={isSelected}
      onPress={onPress}
      className={cn(
        "min-h-10 min-w-[110px] flex-row-reverse items-center justify-center gap-2 rounded-xl px-3 active:opacity-70",
        isSelected && "bg-accent",
      )}
    >
      <Text className={cn("font-medium text-[13px]", isSelected && "text-accent-foreground")}>
        {TASK_STATUSES[status].label}
      </Text>
      {count > 0 ? (
        <View className="min-w-5 items-center rounded-full bg-surface-tertiary px-1.5">
          <Text className="font-num text-[11px] leading-[18px]">{count}</Text>
        </View>
      ) : null}
    </Pressable>
  );
}

/**
 * Shows the number of tasks for every status, but the mean progress just for in_progress.
 */
function Summary({ status, tasks }: { status: TaskStatus; tasks: Task[] }) {
  // The initial 0 matters: reduce without one throws on an empty array.
  const sum = tasks.reduce((total, task) => total + task.progress, 0);
  // Guards against 0 / 0, which would give NaN. For the in_progress tasks, 65 + 45 = 110 over 2
  // tasks gives 55.
  const mean = tasks.length > 0 ? Math.round(sum / tasks.length) : 0;
  return (
    <View className="flex-row items-center justify-center gap-6 py-4">
      <View className="items-center">
        <Text className="font-num-bold text-[17px]">{tasks.length}</Text>
        <Text className="text-[12px] text-muted-foreground">وظیفه</Text>
      </View>
      {status === "in_progress" ? (
        <>
          <View className="h-8 w-px bg-separator" />
          <View className="items-center">
            <Text className="font-num-bold text-[17px]" style={{ color: TASK_STATUSES[status].tone }}>
              {`${mean}%`}
            </Text>
            <Text className="text-[12px] text-muted-foreground">میانگین پیشرفت</Text>
          </View>
        </>
      ) : null}
    </View>
  );
}
