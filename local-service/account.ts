import type { Feature } from "./context";
import { bodyOf, invalid, ok, refuse, textOf } from "./reply";

/** Lets users change their username, password and email. */
export const account: Feature = (app, shop) => {
  app.post("/v0/auth/credentials", async (c) => {
    const { person } = c.var;
    const { newPassword, currentPassword, ...body } = await bodyOf(c);
    const [username, email] = [textOf(body.username), textOf(body.email)];
    if (username && shop.people.some((one) => one !== person && one.username === username))
      return refuse(c, 409, "USERNAME_TAKEN", "این نام کاربری قبلاً ثبت شده است");
    if (typeof newPassword === "string") {
      if (person.password !== null && currentPassword !== person.password)
        return invalid(c, "رمز عبور فعلی اشتباه است");
      person.password = newPassword;
    }
    if (username) person.username = username;
    if (email) person.email = email;
    return ok(c, null, "اطلاعات حساب ذخیره شد");
  });
};
