/*
 * Supplies the example conversations that a place starts out with. The table holds titles, ages
 * and lines, and sampleChats turns each entry into a chat whose messages come from buildMessage.
 * Chats and messages draw their ids from the same caller-supplied function, and times are counted
 * back from the moment of the call, so the samples look equally recent whenever they are made.
 */
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { SAMPLE_USERS } from "../sample/people";
import type { Place } from "../shop";
import { buildMessage, type Chat } from "./chat";

type Line = [role: ChatMessage["role"], content: string, more?: Partial<ChatMessage>];

const MINUTE = 60_000;
/**
 * Counted in minutes, unlike MINUTE, which is in milliseconds. DAY + 90 is therefore 1530 minutes,
 * or 25 and a half hours ago.
 */
const DAY = 24 * 60;

const CONVERSATIONS: { title: string; minutesAgo: number; lines: Line[] }[] = [
  {
    title: "جمع‌بندی فروش هفته",
    minutesAgo: 35,
    lines: [
      ["USER", "فروش این هفته نسبت به هفتهٔ قبل چطور بود؟"],
      [
        "AI",
        "فروش این هفته **۱۲٪** بیشتر از هفتهٔ قبل بود.\n\n- بیشترین فروش: پنج‌شنبه\n- پرفروش‌ترین دسته: چای و قهوه\n- میانگین هر خرید: ۴۸۵٬۰۰۰ تومان\n\nاگر بخواهید، جدول روزانه‌اش را هم آماده می‌کنم.",
        {
          tasks: [
            {
              id: 71,
              ordinal: 1,
              taskName: "گزارش فروش",
              toolName: "sales_report",
              status: "DONE",
              duration: 2400,
            },
            {
              id: 72,
              ordinal: 2,
              taskName: "مقایسه",
              toolName: "get_sales_summary",
              status: "DONE",
              duration: 900,
            },
          ],
          metadata: {
            skills: { outputs: { suggestedPrompts: ["جدول روزانه را نشان بده", "کدام کالاها کم فروختند؟"] } },
          },
        },
      ],
    ],
  },
  {
    title: "متن معرفی زعفران برای اینستاگرام",
    minutesAgo: DAY + 90,
    lines: [
      ["USER", "یک متن کوتاه برای معرفی زعفران سرگل بنویس."],
      ["AI", "عطر زعفران سرگل قائنات، تازه از مزرعه.\nهمین امروز سفارش بدهید تا فردا برایتان بفرستیم."],
    ],
  },
  {
    title: "آماده‌سازی فهرست خرید از تأمین‌کننده‌های چای و ادویه برای شروع فصل پاییز",
    minutesAgo: 9 * DAY,
    lines: [
      ["USER", "برای پاییز چه چیزهایی باید سفارش بدهم؟"],
      ["AI", "چای لاهیجان، هل و دارچین زودتر از بقیه تمام می‌شوند. فهرست پیشنهادی را آماده کردم."],
    ],
  },
];

export function sampleChats({ business }: Place, nextId: () => number): Chat[] {
  // Returns before nextId is called, so an empty business uses up no ids.
  if (business.filled === "empty") return [];
  return CONVERSATIONS.map(({ title, minutesAgo, lines }) => {
    // The chat takes its id before its messages do: if nextId gives 1, 2, 3, the first chat is 1
    // and its two lines are 2 and 3.
    const chatId = nextId();
    const at = new Date(Date.now() - minutesAgo * MINUTE).toISOString();
    // All lines of a chat share one time, so only their position in the array gives their order.
    // The extras are spread last and win over the defaults.
    const messages = lines.map(([role, content, more]) =>
      buildMessage(nextId(), chatId, { role, content, createdAt: at, ...more }),
    );
    return { id: chatId, userId: SAMPLE_USERS.owner.id, title, createdAt: at, updatedAt: at, messages };
  });
}
