import type { FormBlockField } from "@/domain/assistant/block-props";
import { fieldAnswers, readFieldValue, validateFields, withLocationOptions } from "./field-rules";

const field = (type: string, more: Partial<FormBlockField> = {}): FormBlockField => ({
  name: type,
  type,
  label: "نام",
  ...more,
});
const one = [{ value: 3, label: "سه" }];

test.each([
  [field("select", { options: one }), {}, 3],
  [field("province", { options: one }), {}, null],
  [field("multi_select"), {}, []],
  [field("city", { value: "شیراز" }), { city: null }, null],
  [field("text", { value: "نارون" }), {}, "نارون"],
])("%j with the draft %j holds %j", (given, draft, value) => {
  expect(readFieldValue(given, draft)).toEqual(value);
});

test("a city is one of its province", () => {
  const fields = [field("province", { name: "home" }), field("city", { provinceField: "home" })];
  const cities = (home: unknown) =>
    withLocationOptions(fields[1] as FormBlockField, fields, { home }).options;
  expect(cities("فارس")).toContainEqual({ value: "شیراز", label: "شیراز" });
  expect(cities("ناکجا")).toEqual([]);
  expect(cities(null)).toEqual([]);
});

test("what is missing or too short is said, and only what was given is sent", () => {
  const fields = [
    field("text", { required: true }),
    field("card_number"),
    field("iban"),
    field("number", { required: true }),
    field("select", { options: one }),
  ];
  expect(validateFields(fields, { card_number: "603799112233445", iban: "IR1", number: 0 })).toEqual({
    text: "نام را وارد کن",
    card_number: "شماره کارت باید ۱۶ رقم باشد",
    iban: "شماره شبا باید ۲۴ رقم بعد از IR باشد",
  });
  expect(fieldAnswers(fields, { text: " چای ", number: 0, iban: "" })).toEqual({
    text: "چای",
    number: 0,
    select: "3",
  });
});
