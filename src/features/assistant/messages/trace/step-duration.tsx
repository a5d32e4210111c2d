import { useEffect, useState } from "react";
import type { ChatTask } from "@/domain/assistant/chat-task";
import { Text } from "@/ui/text";
import { formatStepDuration } from "./task-label";

const TICK_MS = 200;

/** Shows how long a step took. For a step in progress, shows how long it has been displayed as in progress. */
export const StepDuration = ({ task, isUnderWay }: { task: ChatTask; isUnderWay: boolean }) =>
  isUnderWay ? <Clock /> : <Duration milliseconds={task.perceivedDuration ?? task.duration} />;

function Clock() {
  const [start] = useState(Date.now);
  const [now, setNow] = useState(start);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), TICK_MS);
    return () => clearInterval(timer);
  }, []);
  return <Duration milliseconds={now - start} />;
}

function Duration({ milliseconds }: { milliseconds?: number }) {
  const text = formatStepDuration(milliseconds);
  return text ? <Text className="font-num text-[12px] text-muted-foreground">{text}</Text> : null;
}
