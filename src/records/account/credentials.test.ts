/*
 * Checks which problem the form reports first, and what goes into the change when there is none.
 * The table lays a few typed values over an empty form, for an account that has a password.
 */
import { EMPTY_CREDENTIALS, readCredentials } from "./credentials";

const password = { newPassword: "a secret", repeatedPassword: "a secret" };

// The order of the checks decides some rows: a repeated password alone is no change, but beside a
// new user name it makes the empty new password too short.
test.each([
  [{ repeatedPassword: "12345678" }, "تغییری"],
  [{ currentPassword: "12345678" }, "تغییری"],
  [{ username: " ab " }, "حداقل ۳"],
  [{ username: "na roon" }, "حروف انگلیسی"],
  [{ username: "نارون" }, "حروف انگلیسی"],
  [{ email: "naroon@shop" }, "ایمیل"],
  [{ email: "na@roon@shop.ir" }, "ایمیل"],
  [{ email: "naroon@shop.ir." }, undefined],
  [{ newPassword: "1234567", repeatedPassword: "1234567" }, "حداقل ۸"],
  [{ username: "naroon", repeatedPassword: "12345678" }, "حداقل ۸"],
  [{ newPassword: "12345678" }, "مطابقت"],
  [password, "رمز عبور فعلی"],
])("%j", (typed, problem) => {
  const read = readCredentials({ ...EMPTY_CREDENTIALS, ...typed }, true);
  if (problem) expect(read).toEqual({ problem: expect.stringContaining(problem) });
  else expect(read).toHaveProperty("change");
});

test("only what changes is sent, and the current password only with a new one", () => {
  // `currentPassword` is filled in each time, so a result without it shows that it was left out.
  const read = (typed: object, hasPassword: boolean) =>
    readCredentials({ ...EMPTY_CREDENTIALS, currentPassword: "old secret", ...typed }, hasPassword);
  expect(read({ username: " naroon " }, true)).toEqual({ change: { username: "naroon" } });
  expect(read(password, true)).toEqual({
    change: { newPassword: "a secret", currentPassword: "old secret" },
  });
  expect(read(password, false)).toEqual({ change: { newPassword: "a secret" } });
});
