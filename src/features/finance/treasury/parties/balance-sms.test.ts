/*
 * Checks which statuses `unsentReason` treats as unsent, and that a fixed reason or the message in
 * Persian digits comes back.
 */
import { unsentReason } from "./balance-sms";

test.each([
  ["SENT", "فرستاده شد", null],
  ["QUEUED", "", null],
  ["SKIPPED_SANDBOX", "", "در تمرین هیچ پیامکی فرستاده نمی‌شود."],
  ["SKIPPED_NO_CREDIT", "اعتبار پیامک 0 تومان است", "اعتبار پیامک ۰ تومان است"],
  ["REJECTED", "شماره در فهرست سیاه است", "شماره در فهرست سیاه است"],
])("a text answered with %s", (status, message, reason) => {
  expect(unsentReason(status, message)).toBe(reason);
});
