/*
 * Checks the precedence of update notices with a table: each row names a rule, gives a state and
 * states the expected notice.
 */
import { chooseUpdateNotice } from "./update-notice";

const none = {
  binaryBlocked: null,
  binaryNudge: null,
  criticalUpdatePending: false,
  isTransactional: false,
  dismissed: { critical: false, nudge: false },
};
/**
 * Two notices are pending here, so the result shows which one wins, not just that one appears.
 */
const both = {
  ...none,
  criticalUpdatePending: true,
  binaryNudge: { downloadUrl: "https://parmel.test/app.apk" },
};

test.each([
  [
    "a build that works no longer stops even a sale",
    { ...both, binaryBlocked: {}, isTransactional: true },
    "blocked",
  ],
  ["nothing else covers a sale", { ...both, isTransactional: true }, null],
  ["the critical update comes first", both, "critical"],
  [
    "put off, it makes way for the newer build",
    { ...both, dismissed: { critical: true, nudge: false } },
    "nudge",
  ],
  ["both put off", { ...both, dismissed: { critical: true, nudge: true } }, null],
])("%s", (_rule, state, notice) => {
  expect(chooseUpdateNotice(state)).toBe(notice);
});
