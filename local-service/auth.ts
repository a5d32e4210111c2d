/*
 * Handles sign-in, sign-up, the choice of a business and the first steps of a new owner, working
 * directly on the lists and the challenge map of the shop object. A password login opens a session
 * at once, while the mobile and sign-up routes store a challenge that verify-challenge must find
 * and use up before signIn opens one. The session carries the id of the chosen business: signIn
 * fills it when there is a single candidate, and select-business or shop-register set it later.
 * Replies that list a person's businesses get them from membershipsOf.
 */
import { randomUUID } from "node:crypto";
import { isStorefrontSlug, isStorefrontTerminalLabel } from "@/domain/storefront/slug";
import type { Ctx, Feature } from "./context";
import { membershipOf, permissionsOf } from "./context";
import { bodyOf, invalid, ok, refuse, textOf } from "./reply";
import { type Business, newBusiness, type Person } from "./sample/people";
import { openSession, type Shop } from "./shop";

/** The code that every challenge expects, as this service sends no SMS. */
export const SAMPLE_CODE = "123456";

const USERNAME = /^[a-zA-Z0-9._-]{3,64}$/;
/**
 * Eleven digits in all: 09 and nine more.
 */
const MOBILE = /^09\d{9}$/;

const shortForm = ({ id, name, slug, active }: Business) => ({ id, name, slug, active });

/** The business object for replies. A sandbox includes the shop that it copies; a shop includes its current sandbox. */
function businessSummary(shop: Shop, business: Business) {
  // These two fields are taken out by name so that they stay out of replies; a new internal field
  // would have to be added here too.
  const { filled: _filled, access: _access, ...summary } = business;
  // If the source shop is not in the list, the business is summarised as a shop of its own,
  // without sandboxOf. signIn tells the two kinds apart by that key.
  const live = shop.businesses.find((one) => one.id === business.sandboxOfId);
  if (live) return { ...summary, sandboxOf: { id: live.id, name: live.name, slug: live.slug } };
  const copies = shop.businesses.filter((one) => one.sandboxOfId === business.id);
  // An active copy comes first, otherwise the last one in the list, even though it is inactive.
  // Without copies, at(-1) gives undefined and the reply holds null.
  const sandbox = copies.find((one) => one.active) ?? copies.at(-1);
  return { ...summary, currentSandbox: sandbox ? shortForm(sandbox) : null };
}

/** The businesses that a person may open in the app. */
export function membershipsOf(shop: Shop, person: Person) {
  return shop.memberships
    .filter((one) => one.personId === person.id && permissionsOf(one).has("mobile.access"))
    .flatMap(({ businessId, role, roleKey, createdAt }) => {
      // A membership whose business is missing or inactive yields an empty array, which flatMap
      // drops from the result.
      const business = shop.businesses.find((one) => one.id === businessId && one.active);
      return business
        ? [
            {
              businessId,
              business: businessSummary(shop, business),
              role,
              roleKey,
              adminId: person.id,
              createdAt,
            },
          ]
        : [];
    });
}

/**
 * Looks at all businesses, so inactive ones and sandboxes keep their slugs occupied.
 */
const isFreeSlug = (shop: Shop, slug: string) =>
  isStorefrontSlug(slug) && !shop.businesses.some((one) => one.slug === slug);

/**
 * register-owner accepts empty names, so an account can exist in an incomplete state until
 * onboarding fills them in.
 */
const isComplete = (person: Person) => person.firstName !== "" && person.lastName !== "";

function newChallenge(shop: Shop, mobile: string) {
  const id = randomUUID();
  // The expiry is fixed when the challenge is made. To give more time, callers delete the old
  // entry and create a new one, which also changes the id.
  shop.challenges.set(id, { id, mobile, expiresAt: Date.now() + shop.codeLifetimeMs });
  // Keeps the first four and the last four digits: 09000001234 becomes 0900***1234.
  return { challengeId: id, mobile, mobileMasked: `${mobile.slice(0, 4)}***${mobile.slice(-4)}` };
}

function signIn(c: Ctx, person: Person) {
  const { shop } = c.var;
  const businesses = membershipsOf(shop, person);
  // Sandboxes do not count as a choice: one shop with its sandbox still selects the shop. With two
  // shops, or none, the session starts without a business and the app has to call select-business
  // or create a shop.
  const live = businesses.filter((one) => !("sandboxOf" in one.business));
  const selected = live.length === 1 ? live[0] : undefined;
  const session = openSession(shop, person.id, selected?.businessId ?? null);
  return ok(
    c,
    {
      status: "AUTHENTICATED",
      token: session.token,
      expiresAt: session.expiresAt,
      onboardingCompleted: isComplete(person),
      admin: {
        id: person.id,
        firstName: person.firstName,
        lastName: person.lastName,
        mobile: person.mobile,
        businesses,
        ...(selected && {
          businessId: selected.businessId,
          role: selected.role,
          currentBusiness: selected.business,
        }),
      },
      selectedBusiness: selected ? { businessId: selected.businessId, role: selected.role } : null,
    },
    "خوش آمدید",
  );
}

export const auth: Feature = (app, shop) => {
  app.post("/v0/auth/login", async (c) => {
    const { username, password } = await bodyOf(c);
    // People without a username hold null, which is ruled out before the comparison.
    const person = shop.people.find((one) => one.username !== null && one.username === textOf(username));
    if (!person || person.password !== password)
      return refuse(c, 401, "INVALID_CREDENTIALS", "نام کاربری یا رمز عبور اشتباه است");
    return signIn(c, person);
  });

  app.post("/v0/auth/mobile-login", async (c) => {
    const body = await bodyOf(c);
    const mobile = textOf(body.mobile);
    if (!MOBILE.test(mobile)) return invalid(c, "شماره موبایل معتبر نیست");
    const person = shop.people.find((one) => one.mobile === mobile);
    // An account without both names counts as not registered unless allowSignup is exactly true.
    // The flag does not create anyone, so an unknown number gets the same answer either way.
    if (!person || (body.allowSignup !== true && !isComplete(person)))
      return ok(c, { status: "NOT_REGISTERED" }, "این شماره حساب ندارد. ابتدا ثبت نام کنید.");
    return ok(c, { status: "CHALLENGE_SENT", challenge: newChallenge(shop, mobile) }, "کد تایید ارسال شد");
  });

  app.post("/v0/auth/register-owner", async (c) => {
    const body = await bodyOf(c);
    const [username, mobile] = [textOf(body.username), textOf(body.mobile)];
    if (!USERNAME.test(username)) return invalid(c, "نام کاربری معتبر نیست");
    if (!MOBILE.test(mobile)) return invalid(c, "شماره موبایل معتبر نیست");
    if (typeof body.password !== "string" || body.password.length < 8)
      return invalid(c, "رمز عبور باید دست‌کم ۸ نویسه باشد");
    // Both uniqueness checks come before the push, because later lookups by username or mobile use
    // find and would stop at the first of two matches.
    if (shop.people.some((one) => one.username === username))
      return refuse(c, 409, "USERNAME_TAKEN", "این نام کاربری قبلاً ثبت شده است");
    if (shop.people.some((one) => one.mobile === mobile))
      return refuse(c, 409, "MOBILE_TAKEN", "این شماره موبایل قبلاً ثبت شده است");
    // The person is stored before the code is confirmed, since verify-challenge looks the account
    // up by mobile number. The new id is the highest one plus 1, which needs at least one person
    // in the list: Math.max of nothing is -Infinity.
    shop.people.push({
      id: Math.max(...shop.people.map((one) => one.id)) + 1,
      firstName: textOf(body.firstName),
      lastName: textOf(body.lastName),
      mobile,
      username,
      password: body.password,
      mustChangePassword: false,
    });
    return ok(c, { status: "CHALLENGE_SENT", challenge: newChallenge(shop, mobile) }, "کد تایید ارسال شد");
  });

  app.post("/v0/auth/verify-challenge", async (c) => {
    const { challengeId, code } = await bodyOf(c);
    const challenge = shop.challenges.get(String(challengeId));
    // The failures about the challenge itself go out without an error status, with success set to
    // false, so a caller must read the body to notice them.
    if (!challenge) return c.json({ success: false, payload: null, message: "درخواست تایید یافت نشد" });
    // Expiry is tested before the code, so even a correct code is turned down once the time is
    // reached. The payload brings a fresh challenge, and the app must continue with its new id.
    if (challenge.expiresAt <= Date.now()) {
      shop.challenges.delete(challenge.id);
      const payload = { status: "CHALLENGE_SENT", challenge: newChallenge(shop, challenge.mobile) };
      return c.json({ success: false, payload, message: "کد منقضی شده بود. کد جدید ارسال شد" });
    }
    // A wrong code leaves the challenge in the map, so the same id can be tried again until it
    // expires.
    if (code !== SAMPLE_CODE)
      return c.json({ success: false, payload: null, message: "کد تایید اشتباه است" });
    // Removed before signing in, so a challenge opens one session at most.
    shop.challenges.delete(challenge.id);
    const person = shop.people.find((one) => one.mobile === challenge.mobile);
    return person ? signIn(c, person) : refuse(c, 404, "NOT_FOUND", "حسابی با این شماره پیدا نشد");
  });

  app.post("/v0/auth/resend-challenge", async (c) => {
    const challenge = shop.challenges.get(String((await bodyOf(c)).challengeId));
    if (!challenge) return c.json({ success: false, payload: null, message: "درخواست تایید یافت نشد" });
    // The old id stops working as soon as a new code is requested.
    shop.challenges.delete(challenge.id);
    return ok(c, { challenge: newChallenge(shop, challenge.mobile) }, "کد جدید ارسال شد");
  });

  app.get("/v0/auth/businesses", (c) => {
    const payload = membershipsOf(shop, c.var.person);
    // Counts memberships before any filter. This separates a person who belongs to no business
    // from one who has memberships but can open none of them; only the second gets
    // mobileAccessDenied.
    const all = shop.memberships.filter((one) => one.personId === c.var.person.id);
    return c.json({ success: true, payload, mobileAccessDenied: all.length > 0 && payload.length === 0 });
  });

  app.post("/v0/auth/select-business", async (c) => {
    const membership = membershipOf(shop, c.var.person.id, String((await bodyOf(c)).businessId));
    if (!membership) return refuse(c, 404, "NOT_FOUND", "این کسب‌وکار در فهرست شما نیست");
    if (!permissionsOf(membership).has("mobile.access"))
      return refuse(c, 403, "MOBILE_ACCESS_DENIED", "دسترسی شما به اپ موبایل فعال نیست");
    // Set after both checks, so a refused choice leaves the earlier selection in place.
    c.var.session.businessId = membership.businessId;
    return ok(c, { businessId: membership.businessId, role: membership.role });
  });

  app.get("/v0/auth/profile", (c) => {
    // Business and membership can be absent while none is selected; the profile is then still
    // sent, with null for currentBusiness and role.
    const { person, business, membership } = c.var;
    return ok(c, {
      id: person.id,
      firstName: person.firstName,
      lastName: person.lastName,
      mobile: person.mobile,
      username: person.username,
      email: person.email ?? null,
      hasPassword: person.password !== null,
      superAdmin: membership?.role === "SUPER_ADMIN",
      mustChangePassword: person.mustChangePassword,
      businesses: membershipsOf(shop, person),
      currentBusiness: business ? businessSummary(shop, business) : null,
      role: membership?.role ?? null,
    });
  });

  app.post("/v0/onboarding/register", async (c) => {
    const body = await bodyOf(c);
    const { person } = c.var;
    const [firstName, lastName, username] = [
      textOf(body.firstName),
      textOf(body.lastName),
      textOf(body.username),
    ];
    if (!firstName || !lastName) return invalid(c, "نام و نام خانوادگی را وارد کنید");
    // The person is left out of the comparison, so sending one's own current username again is not
    // a clash.
    if (username && shop.people.some((one) => one !== person && one.username === username))
      return c.json({ success: false, payload: null, message: "این نام کاربری قبلاً ثبت شده است" });
    Object.assign(person, { firstName, lastName });
    // An empty username keeps the present one instead of erasing it.
    if (username) person.username = username;
    if (typeof body.password === "string")
      Object.assign(person, { password: body.password, mustChangePassword: false });
    const { id, mobile } = person;
    return ok(c, { admin: { id, firstName, lastName, mobile } }, "اطلاعات شما ثبت شد");
  });

  app.get("/v0/onboarding/business-categories", (c) => ok(c, BUSINESS_CATEGORIES));

  app.get("/v0/onboarding/check-subdomain", (c) => {
    // Trimmed and lowercased before the checks, and returned in that form: " Shop " is checked and
    // reported as "shop".
    const subdomain = (c.req.query("subdomain") ?? "").trim().toLowerCase();
    const reserved = isStorefrontTerminalLabel(subdomain);
    return ok(c, { subdomain, available: isFreeSlug(shop, subdomain), reserved });
  });

  app.post("/v0/onboarding/shop-register", async (c) => {
    const body = await bodyOf(c);
    const [name, slug] = [textOf(body.businessNameFa), textOf(body.businessNameEn)];
    if (!name || !slug) return invalid(c, "نام فروشگاه و نشانی آن را وارد کنید");
    // Checked again here because check-subdomain reserves nothing, and the slug may have been
    // taken since.
    if (!isFreeSlug(shop, slug)) return refuse(c, 409, "SUBDOMAIN_TAKEN", "این نشانی قبلاً گرفته شده است");
    const now = new Date().toISOString();
    const business = {
      ...newBusiness(slug, name, slug, textOf(body.description)),
      createdAt: now,
      updatedAt: now,
    };
    // The business and its owner membership are added together; without the membership,
    // membershipsOf would not list the new shop for its owner.
    shop.businesses.push(business);
    shop.memberships.push({
      businessId: business.id,
      personId: c.var.person.id,
      role: "OWNER",
      roleKey: "owner",
      createdAt: now,
    });
    // Selects the new shop in the current session, so no separate select-business call is needed.
    c.var.session.businessId = business.id;
    return ok(
      c,
      {
        business: shortForm(business),
        selectedBusiness: { businessId: business.id, role: "OWNER" },
        sandbox: null,
      },
      "فروشگاه شما ساخته شد",
    );
  });
};

/**
 * The id is the position plus 1, so fashion is 1 and general is 12. Inserting a row in the middle
 * would renumber those after it; new rows belong at the end.
 */
const BUSINESS_CATEGORIES = [
  ["fashion", "پوشاک و مد", "shirt"],
  ["beauty", "آرایشی و بهداشتی", "sparkles"],
  ["jewellery", "طلا و جواهر", "gem"],
  ["home", "خانه و آشپزخانه", "sofa"],
  ["digital", "کالای دیجیتال و موبایل", "smartphone"],
  ["grocery", "سوپرمارکت و خوراکی", "shopping-basket"],
  ["kids", "کودک و نوزاد", "baby"],
  ["sport", "ورزش و سفر", "dumbbell"],
  ["books", "کتاب و لوازم تحریر", "book-open"],
  ["auto-parts", "لوازم یدکی خودرو", "car"],
  ["tools", "ابزار و یراق", "wrench"],
  ["general", "فروشگاه عمومی", "store"],
].map(([tradeKey, name, icon], index) => ({ id: index + 1, name, icon, tradeKey }));
