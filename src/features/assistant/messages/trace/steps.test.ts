import { groupChatTasks } from "@/domain/assistant/task-groups";
import { formatStepDuration, taskLabel } from "./task-label";
import { canOpenStep, shownSteps } from "./trace-steps";

test.each([
  ["list_products", "", "جستجوی محصولات"],
  ["get_customer_orders", "", "بررسی مشتری سفارش"],
  ["Count_Categories", "", "شمارش دسته‌بندی‌ها"],
  ["sales_report", "", "گزارش فروش"],
  ["create_product", "ساخت محصول", "ساخت محصول"],
  ["list_branches", " لیست ", "انجام کار"],
  ["stats", "default", "انجام کار"],
])("%s, called %j, reads %s", (toolName, taskName, label) => {
  expect(taskLabel({ toolName, taskName })).toBe(label);
});

test.each([
  [undefined, null],
  [999, null],
  [1150, "1٫1ث"],
  [1250, "1٫3ث"],
  [9999, "10٫0ث"],
  [59_500, "60ث"],
  [65_000, "1:05"],
  [3_600_000, "60:00"],
])("%s ms reads %s", (milliseconds, text) => {
  expect(formatStepDuration(milliseconds)).toBe(text);
});

test("steps of one kind stand in one row that tells the worst", () => {
  const task = (ordinal: number, taskName: string, status: string, more = {}) => ({
    id: ordinal,
    ordinal,
    taskName,
    status,
    ...more,
  });
  const groups = groupChatTasks(
    [
      task(1, "الف", "DONE", { duration: 1000 }),
      task(2, "ب", "SKIPPED"),
      task(3, "الف", "FAILED", { error: "نشد" }),
      task(4, "الف", "IN_PROGRESS", { duration: 500 }),
    ],
    ({ taskName }) => taskName ?? "",
  );
  expect(groups).toMatchObject([
    { count: 3, task: { id: 1, status: "FAILED", duration: 1500, error: "نشد" } },
    { count: 1, task: { id: 2, status: "SKIPPED" } },
  ]);
});

const step = (toolName: string, status: string, more = {}) => ({
  id: 1,
  ordinal: 1,
  toolName,
  status,
  ...more,
});

test("a running trace always has a step under way", () => {
  const tell = (statuses: string[], state: "running" | "done", isInspector = false) =>
    shownSteps(
      statuses.map((status) => step("list_products", status)),
      state,
      isInspector,
    ).map(({ status, count }) => `${status} ${count}`);
  expect(tell(["DONE", "PENDING", "PENDING"], "running", true)).toEqual([
    "DONE 1",
    "IN_PROGRESS 1",
    "PENDING 1",
  ]);
  expect(tell(["DONE", "PENDING"], "running")).toEqual(["IN_PROGRESS 2"]);
  expect(tell(["PENDING"], "done")).toEqual(["PENDING 1"]);
});

test.each([
  [step("get_order", "DONE"), "7", true],
  [step("get_order", "DONE"), undefined, false],
  [step("get_order", "DONE", { id: 0 }), "7", false],
  [step("get_order", "FAILED", { error: "نشد" }), undefined, true],
  [step("default_task", "FAILED", { error: "نشد" }), "7", false],
  [step("get_order", "DONE", { taskName: "کار پیش‌فرض" }), "7", false],
])("%j of chat %s opens: %s", (task, chatId, opens) => {
  expect(canOpenStep(task, chatId)).toBe(opens);
});
