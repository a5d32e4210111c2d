import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useRef } from "react";
import { AppState } from "react-native";
import {
  getPushPermissionStatus,
  isPushAvailable,
  registerDeviceForPush,
  requestPushPermission,
} from "@/core/reports/push";
import { clearWatchedStudioRun, setWatchedStudioRun } from "@/core/reports/watched-studio-run";
import { isStudioRunLive, type StudioRun } from "@/domain/studio/run";
import { Toast } from "@/ui/toast";
import { requestStudioFinishNotice } from "./actions";

/**
 * If the user leaves the screen or the app during the run, requests a push notification for the end of the run. If the
 * notification arrives while the user is on this screen again, the app does not show it.
 */
export function useStudioLeaveNotice(run: Pick<StudioRun, "id" | "status"> | null | undefined) {
  const liveId = useRef<number | null>(null);
  useEffect(() => {
    liveId.current = run && isStudioRunLive(run.status) ? run.id : null;
  });

  const id = run?.id;
  useFocusEffect(
    useCallback(() => {
      if (!id) return;
      setWatchedStudioRun(id);
      return () => {
        clearWatchedStudioRun(id);
        if (liveId.current === id) void requestNoticeOnLeave(id);
      };
    }, [id]),
  );

  useEffect(() => {
    if (!id) return;
    const listener = AppState.addEventListener("change", (state) => {
      if (state === "background" && liveId.current === id) void requestStudioFinishNotice(id);
    });
    return () => listener.remove();
  }, [id]);
}

async function requestNoticeOnLeave(runId: number) {
  if ((await requestStudioFinishNotice(runId)) !== false) return;
  Toast.show({ type: "info", text1: "ساخت ادامه دارد", text2: "وقتی تصویر آماده شد خبرتان می‌کنیم." });
  await askForPushOnce();
}

/** Asks for the push permission, unless the user has already answered that question. */
async function askForPushOnce() {
  if (!isPushAvailable() || (await getPushPermissionStatus()) !== "undetermined") return;
  if (await requestPushPermission()) await registerDeviceForPush();
}
