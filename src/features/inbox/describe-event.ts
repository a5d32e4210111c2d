/*
 * Turns conversation events into Persian sentences for the timeline. `describeEvent` looks up the
 * event's type in `SENTENCES` and runs the function found there, which either returns a fixed
 * sentence or builds one from the event's data. Sentences about someone's action go through
 * `deed`, which picks the verb form to match the actor. Names come from the caller's `nameOf`, so
 * nothing here looks up admins.
 */
import { asRecord } from "@/core/errors";
import type { ConversationEvent, ConversationStatus } from "@/domain/inbox/records";
import { faNumber } from "@/domain/text/fa-number";
import { STATUS_LABELS } from "./texts";

type NameOf = (adminId: number | null | undefined) => string;
type Sentence = (event: ConversationEvent, data: Record<string, unknown>, nameOf: NameOf) => string;

/**
 * `deed` recognises the user by this text, so `nameOf` has to return exactly this for the user's
 * own id. With any other text the verb stays in the third person.
 */
const YOU = "شما";
const ACTORS = new Map([
  ["CUSTOMER", "مشتری"],
  ["AI", "هوش مصنوعی"],
  ["RULE", "پاسخ خودکار"],
]);

/**
 * Only an admin has a name to look up. A kind that is not in `ACTORS` counts as the system.
 */
function actorOf({ actorKind, actorAdminId }: ConversationEvent, nameOf: NameOf): string {
  return actorKind === "ADMIN" ? nameOf(actorAdminId) : (ACTORS.get(actorKind) ?? "سیستم");
}

/** Returns a sentence such as "علی وضعیت را تغییر داد". The user's own actions get "شما" and `yourVerb`. */
function deed(
  event: ConversationEvent,
  nameOf: NameOf,
  what: string,
  verb: string,
  yourVerb: string,
): string {
  // The actor's kind is checked as well as the name, so only an admin can get `yourVerb`.
  const actor = actorOf(event, nameOf);
  return `${actor} ${what} ${event.actorKind === "ADMIN" && actor === YOU ? yourVerb : verb}`;
}

const always =
  (sentence: string): Sentence =>
  () =>
    sentence;

/**
 * Maps event types to sentences. `statusChanged` and `assigned` can be listed before their
 * definitions because function declarations are hoisted.
 */
const SENTENCES = new Map<string, Sentence>([
  ["CREATED", always("گفتگو شروع شد")],
  ["REOPENED", always("مشتری دوباره پیام داد و گفتگو باز شد")],
  ["STATUS_CHANGED", statusChanged],
  ["ASSIGNED", assigned],
  ["UNASSIGNED", (event, _, nameOf) => deed(event, nameOf, "مسئول گفتگو را", "برداشت", "برداشتید")],
  ["RESPONDER_CHANGED", (_, { to }, nameOf) => `پاسخگو: ${responderOf(to, nameOf)}`],
  ["HANDOFF_REQUESTED", always("مشتری خواست با یک نفر صحبت کند")],
  ["AUTOMATED_REPLY_DROPPED", always("پاسخ خودکار لغو شد چون گفتگو تغییر کرد")],
  ["NOTE", (event, _, nameOf) => `یادداشت ${actorOf(event, nameOf)}`],
  ["CONTACT_JOINED", always("مخاطب به مشتری فروشگاه وصل شد")],
  ["CONTACT_UNJOINED", always("اتصال مخاطب به مشتری برداشته شد")],
  ["DELIVERY_FAILED", always("یک پیام ارسال نشد")],
  ["TAG_ADDED", (event, data, nameOf) => deed(event, nameOf, tagOf(data), "افزود", "افزودید")],
  ["TAG_REMOVED", (event, data, nameOf) => deed(event, nameOf, tagOf(data), "برداشت", "برداشتید")],
  [
    "CHECKOUT_LINK_SENT",
    (_, { itemCount }) =>
      typeof itemCount === "number"
        ? `لینک خرید با ${faNumber(itemCount)} قلم فرستاده شد`
        : "لینک خرید فرستاده شد",
  ],
  ["CHECKOUT_LINK_OPENED", always("مشتری لینک خرید را باز کرد")],
  ["CHECKOUT_LINK_ORDERED", ({ body }) => body || "مشتری با لینک خرید سفارش ثبت کرد"],
]);

/** Describes an event of a conversation in one sentence. Returns "" for event types that this app does not know. */
export function describeEvent(event: ConversationEvent, nameOf: NameOf): string {
  // Missing data becomes an empty record, because several sentences destructure it and would throw
  // on null.
  return SENTENCES.get(event.type)?.(event, asRecord(event.data) ?? {}, nameOf) ?? "";
}

function statusChanged(event: ConversationEvent, { to }: Record<string, unknown>, nameOf: NameOf): string {
  // Checks for an own key first, so that an unknown status, or a word such as "constructor", gives
  // the general sentence instead of a wrong label.
  const label = Object.hasOwn(STATUS_LABELS, String(to)) && STATUS_LABELS[to as ConversationStatus];
  return label
    ? deed(event, nameOf, `وضعیت را «${label}»`, "کرد", "کردید")
    : deed(event, nameOf, "وضعیت را تغییر", "داد", "دادید");
}

/**
 * Takes the assignee from `assigneeAdminId`, or from `to` if that is not a number; without either,
 * the sentence names nobody. If the assignee's name equals the actor's, the wording is that of
 * taking the conversation on: "شما" for both gives "شما گفتگو را به عهده گرفتید".
 */
function assigned(event: ConversationEvent, data: Record<string, unknown>, nameOf: NameOf): string {
  const id = [data.assigneeAdminId, data.to].find((value) => typeof value === "number");
  if (id === undefined) return deed(event, nameOf, "مسئول گفتگو را تعیین", "کرد", "کردید");
  const assignee = nameOf(id);
  return assignee === actorOf(event, nameOf)
    ? deed(event, nameOf, "گفتگو را به عهده", "گرفت", "گرفتید")
    : deed(event, nameOf, `گفتگو را به ${assignee}`, "سپرد", "سپردید");
}

/**
 * The kind of responder comes before `adminId`, so an id is used only when neither AI nor the
 * rules answer. Without a numeric id, the answer is left to the colleagues as a group.
 */
function responderOf(to: unknown, nameOf: NameOf): string {
  const { responder, adminId } = asRecord(to) ?? {};
  if (responder === "AI") return "هوش مصنوعی";
  if (responder === "RULES") return "پاسخ خودکار";
  return typeof adminId === "number" ? nameOf(adminId) : "همکاران";
}

/**
 * Ends with the object marker "را", so that `deed` only has to add the verb. A name that is not
 * text leaves the quotes empty.
 */
const tagOf = ({ name }: Record<string, unknown>) => `برچسب «${typeof name === "string" ? name : ""}» را`;
