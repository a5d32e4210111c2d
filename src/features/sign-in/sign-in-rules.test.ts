import type { Profile } from "@/core/session/onboarding-service";
import { extractLoginCode } from "./login-code-sms";
import { profileErrors, profileRequirements } from "./profile-rules";

test.each([
  ["پارمل\nکد ورود: ۱۲۳۴۵۶", "123456"],
  ["code:   123456", "123456"],
  ["پیگیری 987654\n@parmel.app #123456", "123456"],
  ["۱۲۳۴۵۶۷۸ به ۶۵۴۳۲۱", "654321"],
  ["شماره سفارش 1234567", undefined],
  ["", undefined],
])("the code in %j is %s", (message, code) => {
  expect(extractLoginCode(message)).toBe(code);
});

const shop = { business: { name: "نارون" } };

test.each([
  ["a new owner", { businesses: [], hasPassword: false }, {}],
  ["an invited member", { businesses: [shop], hasPassword: false }, { username: true, password: true }],
  ["a member with credentials", { businesses: [shop], hasPassword: true, username: "sara" }, {}],
  [
    "a password given by someone else",
    { businesses: [], hasPassword: true, mustChangePassword: true },
    { password: true },
  ],
])(
  "%s is asked for no more than is missing",
  (_who, profile, asked: { username?: boolean; password?: boolean }) => {
    const requirements = profileRequirements(profile as unknown as Profile);
    const errors = profileErrors(
      { firstName: " ", lastName: "احمدی", username: "ab", password: "1234567" },
      requirements,
    );
    expect(Object.keys(errors)).toEqual([
      "firstName",
      ...(asked.username ? ["username"] : []),
      ...(asked.password ? ["password"] : []),
    ]);
  },
);
