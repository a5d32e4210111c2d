import { type Href, router } from "expo-router";
import { Linking } from "react-native";
import { canOpenHref, holdsAnyPermission } from "@/core/access/permission-checks";
import { type SettingsEditor, useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { panelUrl } from "@/core/panel-url";
import type { PermissionKey } from "@/domain/access/permission-records";
import type { AttentionAction } from "@/domain/home/attention-item";
import type { DashboardRecentOrder } from "@/domain/home/dashboard-stats";
import { startAssistant } from "@/features/assistant/start-assistant";
import { tabOfStatus } from "@/features/orders/tab/order-tabs";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { resolveActionRoute } from "./action-route";

export const SETTINGS_EDITOR_BY_ACTION: Record<string, SettingsEditor> = {
  "settings.identity": "identity",
  "settings.payment_card": "payment_card",
  "settings.shipping_origin": "shipping_origin",
  "settings.sms": "sms",
  "settings.currency": "currency",
};

/** Any one of the listed permissions is enough to open the editor. */
export const SETTINGS_EDITOR_PERMISSIONS: Partial<Record<SettingsEditor, PermissionKey[]>> = {
  identity: ["settings.profile"],
  payment_card: ["payments.methods"],
  shipping_origin: ["shipping.manage"],
  sms: ["settings.notifications", "settings.sms_credit"],
  currency: ["settings.currencies"],
};

export const NO_ASSISTANT = "به دستیار دسترسی ندارید";
const refuse = (text1 = "به این بخش دسترسی ندارید") => Toast.show({ type: "info", text1 });

/** Passed as `actionNonce`: a new number makes the orders tab apply its parameters again, even if they are the same. */
let visits = 0;

type FollowOptions = { assistantPrompt?: string; assistantTitle?: string };

/**
 * Opens the action's settings editor, screen or web page. If the app knows none for the action, or cannot open the web
 * page, it starts a chat with `assistantPrompt`.
 */
export async function followAction(
  action: AttentionAction,
  { assistantPrompt: prompt, assistantTitle: title }: FollowOptions = {},
): Promise<void> {
  haptic.impact();
  if (Object.hasOwn(SETTINGS_EDITOR_BY_ACTION, action.key)) {
    openEditor(SETTINGS_EDITOR_BY_ACTION[action.key]);
    return;
  }

  const route = resolveActionRoute(action);
  if (route && "pathname" in route) {
    openScreen(route.pathname, route.params);
    return;
  }
  if (route && (await openInBrowser(route.address))) return;

  const mayChat = canOpenHref("/chat");
  if (prompt && mayChat && (await startAssistant({ prompt, title }))) return;
  const href = action.params?.href;
  if (!route && href) await openInBrowser(panelUrl(href));
  else if (prompt && !mayChat) refuse(NO_ASSISTANT);
}

function openEditor(editor: SettingsEditor) {
  if (holdsAnyPermission(SETTINGS_EDITOR_PERMISSIONS[editor] ?? [])) {
    useUiOverlayStore.getState().setSettingsEditor(editor);
  } else refuse();
}

/** Opens the orders screen on the tab that lists the newest order. */
export const openOrders = ([newest]: DashboardRecentOrder[] = []) =>
  openScreen("/orders", { tab: tabOfStatus(newest?.status) });

function openScreen(pathname: string, params?: Record<string, string | undefined>) {
  if (!canOpenHref(pathname)) {
    refuse();
    return;
  }
  visits += 1;
  router.push({ pathname, params: { ...params, actionNonce: String(visits) } } as Href);
}

/** Returns false if the system cannot open the URL, or if it is a panel page and the build has no panel URL. */
async function openInBrowser(address: string): Promise<boolean> {
  if (!/^https?:\/\//i.test(address)) return false;
  try {
    await Linking.openURL(address);
    return true;
  } catch {
    return false;
  }
}
