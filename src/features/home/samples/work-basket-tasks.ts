/*
 * Holds the constant tasks of the work basket and the tables that give each status and priority
 * its label and colour. Tasks store just the keys, and the page and cards look up the rest. The
 * types are derived from the tables, so tables and types cannot drift apart.
 */
import CircleCheck from "lucide-react-native/icons/circle-check";
import CirclePlay from "lucide-react-native/icons/circle-play";
import Clock from "lucide-react-native/icons/clock";
import { AMBER, BLUE, GREEN, GREY, RED } from "./tones";

/** In the order of the tabs, from right to left. */
export const TASK_STATUSES = {
  pending: { label: "در انتظار", icon: Clock, tone: AMBER },
  in_progress: { label: "در حال انجام", icon: CirclePlay, tone: BLUE },
  completed: { label: "تکمیل شده", icon: CircleCheck, tone: GREEN },
};
/**
 * Derived from the table, so a new entry there extends this type and also adds a tab to the page.
 */
export type TaskStatus = keyof typeof TASK_STATUSES;

/**
 * The card passes these tones to soft, so they must be six-digit hex colours: RED becomes
 * "#EF44441F".
 */
export const TASK_PRIORITIES = {
  high: { label: "فوری", tone: RED },
  medium: { label: "متوسط", tone: AMBER },
  low: { label: "کم", tone: GREY },
};

export type Task = {
  id: string;
  title: string;
  subtitle: string;
  status: TaskStatus;
  /** Percent. */
  progress: number;
  /**
   * A finished display text, either a time or a relative day, so it cannot be used for sorting.
   */
  date: string;
  type: string;
  priority?: keyof typeof TASK_PRIORITIES;
};

/**
 * Ids must be unique: they serve as React keys and tell the page which card is expanded.
 */
export const TASKS: Task[] = [
  {
    id: "1",
    title: "بررسی سفارش ۱۲۳۴",
    subtitle: "سفارش جدید از شرکت آلفا",
    status: "pending",
    progress: 0,
    date: "۱۴:۳۰",
    type: "سفارش",
    priority: "high",
  },
  {
    id: "2",
    title: "تایید مدارک کاربر",
    subtitle: "کارت ملی و شناسنامه نیاز به بررسی دارد",
    status: "pending",
    progress: 30,
    date: "۱۲:۱۵",
    type: "احراز هویت",
    priority: "medium",
  },
  {
    id: "3",
    title: "توسعه فیچر چت",
    subtitle: "پیاده‌سازی رابط کاربری جدید",
    status: "in_progress",
    progress: 65,
    date: "دیروز",
    type: "توسعه",
    priority: "high",
  },
  {
    id: "4",
    title: "طراحی بنر تبلیغاتی",
    subtitle: "کمپین نوروزی",
    status: "in_progress",
    progress: 45,
    date: "دیروز",
    type: "طراحی",
    priority: "low",
  },
  {
    id: "5",
    title: "جلسه هفتگی",
    subtitle: "بررسی عملکرد تیم",
    status: "completed",
    progress: 100,
    date: "۲ روز پیش",
    type: "جلسه",
    priority: "medium",
  },
  {
    id: "6",
    title: "پرداخت حقوق",
    subtitle: "محاسبه و واریز حقوق اسفند",
    status: "completed",
    progress: 100,
    date: "۳ روز پیش",
    type: "مالی",
    priority: "high",
  },
];
