/**
 * Builds the catalogue of permissions while the module loads, and derives the type of their keys
 * from it. Rows are written in sections, and each row gets the group and title of its section. The
 * three lists of reports are built first, because their keys become the parts of the report
 * bundles and their rows then join the same catalogue. The finished list is exported with its
 * relations typed as known keys; the functions in `grants.ts` follow these relations to work out
 * what a set of keys grants, needs or completes.
 */
export type PermissionAction =
  "view" | "create" | "edit" | "delete" | "approve" | "export" | "use" | "manage";

/**
 * One row as it is written in the lists below. The relations are plain strings here, because
 * `PermissionKey` is derived from the rows and using it in their own type would be circular.
 * `Permission` narrows them afterwards.
 */
type Row<Key extends string> = {
  key: Key;
  title: string;
  /**
   * Needed where the ending of the key does not tell the action. The tests expect
   * `permissionAction` to derive "approve" from `inventory.confirm`, but "edit" from `chat.use`,
   * so `mobile.access` and `payments.terminals.use` state "use" here.
   */
  action?: PermissionAction;
  /** false: not offered on its own in role editors. */
  assignable?: boolean;
  status?: "deprecated";
  /** Permissions that this one grants as well. */
  implies?: string[];
  /** Permissions without which this one does not work. They are not granted with it. */
  needs?: string[];
  /** Makes this record a bundle: a named set of these permissions. */
  parts?: string[];
};

/** The groups of permissions, in the order in which role editors show them. */
export const PERMISSION_GROUPS = [
  "sales",
  "payments",
  "products",
  "inventory",
  "people",
  "finance",
  "website",
  "assistant",
  "reports",
  "settings",
] as const;

/**
 * Derived from the list above, so a new group is added there and `section` accepts it at once.
 */
export type PermissionGroup = (typeof PERMISSION_GROUPS)[number];

/**
 * Infers `Key` as the literal keys of the rows, not as `string`; `PermissionKey` depends on this.
 * A group may have several sections: "sales" has one for orders, one for the till and one for
 * instalments.
 */
function section<const Key extends string>(group: PermissionGroup, title: string, rows: Row<Key>[]) {
  // Copies each row and adds the two fields. The row of `pos.return` keeps its `needs` and gets
  // the group "sales" and the title of its section.
  return rows.map((row) => ({ ...row, group, section: title }));
}

/**
 * Turns pairs of key and title into rows of the group "reports". The action is stated because
 * these keys end in their subject, as in `reports.sales.lines`, and not in an ending for viewing.
 */
function reports<const Key extends string>(title: string, rows: [Key, string][]) {
  return section(
    "reports",
    title,
    rows.map(([key, name]) => ({ key, title: name, action: "view" as const })),
  );
}

/**
 * Used twice below: the keys become the parts of `reports.sales`, and the rows join the catalogue
 * themselves. A report added here therefore belongs to the bundle too. Whoever holds the ten
 * present keys one by one would then no longer hold the complete bundle, since `completeBundles`
 * asks for every part.
 */
const salesReports = reports("گزارش‌های فروش", [
  ["reports.sales.performance", "گزارش عملکرد فروش"],
  ["reports.sales.breakdown", "گزارش تفکیکی فروش"],
  ["reports.sales.lines", "گزارش ردیف‌های فروش"],
  ["reports.sales.products", "گزارش فروش کالاها"],
  ["reports.sales.payments", "گزارش دریافت‌های فروش"],
  ["reports.sales.customers", "گزارش فروش به مشتریان"],
  ["reports.sales.discounts", "گزارش تخفیف‌ها"],
  ["reports.sales.lost", "گزارش فروش از دست رفته"],
  ["reports.sales.targets", "گزارش هدف‌های فروش"],
  ["reports.sales.returns", "گزارش مرجوعی‌ها"],
]);

/**
 * For example, `completeBundles` leaves out `reports.purchases` for someone with the breakdown and
 * the lines, and adds it once the products report is held as well.
 */
const purchaseReports = reports("گزارش‌های خرید", [
  ["reports.purchases.breakdown", "گزارش تفکیکی خرید"],
  ["reports.purchases.lines", "گزارش ردیف‌های خرید"],
  ["reports.purchases.products", "گزارش خرید کالاها"],
]);

/**
 * Being in this list, not the prefix, puts a report into the bundle `reports.financial`: keys
 * under `reports.parties` and `reports.treasury` and `reports.installments` belong to it too.
 * Removing `reports.installments` through `withoutPermissions` thus also removes
 * `reports.financial`, which would grant it again, but leaves the other thirteen reports.
 */
const financialReports = reports("گزارش‌های مالی", [
  ["reports.financial.profit_loss", "گزارش سود و زیان"],
  ["reports.financial.balance_sheet", "ترازنامه"],
  ["reports.financial.trial_balance", "تراز آزمایشی"],
  ["reports.financial.account_review", "مرور حساب‌ها"],
  ["reports.financial.journal", "دفتر روزنامه"],
  ["reports.financial.ledger", "دفتر کل"],
  ["reports.financial.dimension_card", "کارت تفصیلی"],
  ["reports.parties.balances", "گزارش ماندهٔ طرف حساب‌ها"],
  ["reports.parties.aging", "گزارش سن بدهی‌ها"],
  ["reports.treasury.cash_ledger", "گزارش گردش نقد"],
  ["reports.treasury.cash_forecast", "پیش‌بینی نقدینگی"],
  ["reports.treasury.clearing", "گزارش تسویهٔ درگاه و کارتخوان"],
  ["reports.treasury.petty_cash", "گزارش تنخواه"],
  ["reports.installments", "گزارش اقساط"],
]);

/**
 * Keeps the order of the records and the literal type of their keys.
 */
const keysOf = <Key extends string>(records: { key: Key }[]) => records.map((record) => record.key);

/**
 * These three lists must stay above `records`, which reads them while the module loads; a `const`
 * cannot be read before its own line has run.
 */
export const SALES_REPORT_KEYS = keysOf(salesReports);
export const PURCHASE_REPORT_KEYS = keysOf(purchaseReports);
export const FINANCIAL_REPORT_KEYS = keysOf(financialReports);

/**
 * Has no type annotation, because `PermissionKey` is read from the inferred type. A row lists only
 * its direct relations, and `walk` follows the rest: `studio.manage` implies `studio.create`,
 * which implies `studio.view`, so the first grants all three. Choose `implies` if the other
 * permission should come along, and `needs` if it must be given separately: `orders.cancel` grants
 * `orders.view`, while `pos.cancel` without it is reported by `unmetNeeds`.
 */
const records = [
  ...section("sales", "سفارش و فاکتور", [
    { key: "orders.view", title: "دیدن سفارش‌ها و فاکتورها" },
    { key: "orders.create", title: "ثبت فروش و فاکتور", implies: ["orders.view"] },
    { key: "orders.process", title: "پیشبرد سفارش‌ها", implies: ["orders.view"] },
    { key: "orders.shipping", title: "ارسال سفارش‌ها", implies: ["orders.view"] },
    { key: "orders.followups", title: "پیگیری سفارش‌ها", implies: ["orders.view"] },
    { key: "orders.cancel", title: "لغو سفارش و فاکتور", implies: ["orders.view"] },
    { key: "sales.view_amounts", title: "دیدن مبلغ فروش‌ها" },
  ]),
  ...section("sales", "صندوق فروش", [
    { key: "pos.return", title: "ثبت مرجوعی در صندوق", needs: ["orders.view"] },
    { key: "pos.cancel", title: "لغو فروش صندوق", needs: ["orders.view"] },
    { key: "pos.shift_reports", title: "دیدن گزارش شیفت‌ها", action: "view" },
  ]),
  ...section("sales", "اقساط", [
    { key: "installments.view", title: "دیدن اقساط" },
    { key: "installments.manage", title: "مدیریت اقساط", implies: ["installments.view"] },
  ]),
  ...section("payments", "دریافت و پرداخت", [
    { key: "payments.record", title: "ثبت دریافت روی فاکتور", needs: ["orders.view"] },
    { key: "payments.refund", title: "بازگرداندن وجه", needs: ["orders.view"] },
    { key: "payments.review_receipts", title: "بررسی فیش‌های واریزی", needs: ["orders.view"] },
    { key: "payments.methods", title: "تنظیم روش‌های پرداخت" },
  ]),
  ...section("payments", "کارتخوان", [
    { key: "payments.terminals.use", title: "دریافت با کارتخوان", action: "use" },
    { key: "payments.terminals.reconcile", title: "تعیین تکلیف پرداخت‌های کارتخوان" },
    { key: "payments.terminals.manage", title: "مدیریت کارتخوان‌ها" },
  ]),
  ...section("products", "کالا", [
    { key: "products.view", title: "دیدن کالاها" },
    { key: "products.create", title: "تعریف کالا", implies: ["products.view"] },
    { key: "products.edit", title: "ویرایش کالا", implies: ["products.view", "products.content"] },
    { key: "products.content", title: "ویرایش عکس و توضیحات کالا", implies: ["products.view"] },
    { key: "products.delete", title: "حذف کالا", implies: ["products.view"] },
    { key: "products.categories", title: "مدیریت دسته‌بندی‌ها", action: "manage" },
    { key: "products.attributes", title: "مدیریت ویژگی‌های کالا", action: "manage" },
    { key: "products.labels", title: "چاپ برچسب کالا", action: "use", needs: ["products.view"] },
  ]),
  ...section("products", "قیمت", [
    { key: "products.view_cost", title: "دیدن قیمت خرید" },
    { key: "products.view_profit", title: "دیدن سود کالا", implies: ["products.view_cost"] },
    { key: "pricing.edit", title: "تغییر قیمت فروش", needs: ["products.view"] },
    { key: "pricing.discount", title: "تعیین تخفیف" },
    { key: "pricing.rates", title: "تعیین نرخ ارز" },
  ]),
  ...section("inventory", "موجودی و انبار", [
    { key: "inventory.view", title: "دیدن موجودی" },
    { key: "inventory.documents", title: "ثبت سندهای انبار", implies: ["inventory.view"] },
    { key: "inventory.confirm", title: "تأیید سندهای انبار", implies: ["inventory.view"] },
    { key: "inventory.stock_adjust", title: "اصلاح موجودی", implies: ["inventory.view"] },
    { key: "inventory.limits", title: "تعیین حد موجودی", implies: ["inventory.view"] },
    { key: "inventory.locations.manage", title: "مدیریت محل نگهداری کالا", implies: ["inventory.view"] },
  ]),
  ...section("people", "مشتریان", [
    { key: "customers.view", title: "دیدن مشتریان", implies: ["customers.groups.view"] },
    { key: "customers.edit", title: "ویرایش مشتریان", implies: ["customers.view"] },
    { key: "customers.delete", title: "حذف مشتریان", implies: ["customers.view"] },
    { key: "customers.groups.view", title: "دیدن گروه‌های مشتریان" },
    { key: "customers.groups", title: "گروه‌بندی مشتریان", implies: ["customers.groups.view"] },
  ]),
  ...section("people", "تأمین‌کنندگان", [
    { key: "suppliers.view", title: "دیدن تأمین‌کنندگان" },
    { key: "suppliers.create", title: "تعریف تأمین‌کننده", implies: ["suppliers.view"] },
    { key: "suppliers.edit", title: "ویرایش تأمین‌کنندگان", implies: ["suppliers.view"] },
    { key: "suppliers.delete", title: "حذف تأمین‌کنندگان", implies: ["suppliers.view"] },
  ]),
  ...section("people", "گفتگو با مشتریان", [
    { key: "conversations.view", title: "دیدن گفتگوها" },
    { key: "conversations.reply", title: "پاسخ به گفتگوها", implies: ["conversations.view"] },
    { key: "conversations.assign", title: "سپردن گفتگو به همکار", implies: ["conversations.view"] },
  ]),
  ...section("finance", "خزانه و هزینه", [
    { key: "dashboard.view", title: "دیدن آمار فروشگاه" },
    { key: "treasury.view", title: "دیدن صندوق و بانک" },
    { key: "treasury.record", title: "ثبت دریافت و پرداخت", implies: ["treasury.view"] },
    { key: "treasury.reverse", title: "برگرداندن سندهای خزانه", implies: ["treasury.view"] },
    { key: "expenses.view", title: "دیدن هزینه‌ها" },
    { key: "expenses.record", title: "ثبت هزینه", implies: ["expenses.view"] },
    { key: "cheques.view", title: "دیدن چک‌ها" },
    { key: "cheques.manage", title: "مدیریت چک‌ها", implies: ["cheques.view"] },
    { key: "finance.approve", title: "تأیید عملیات مالی" },
  ]),
  ...section("finance", "طرف حساب‌ها", [
    { key: "parties.view", title: "دیدن حساب اشخاص" },
    { key: "parties.manage", title: "مدیریت حساب اشخاص", implies: ["parties.view"] },
  ]),
  ...section("finance", "حسابداری", [
    { key: "accounting.settings", title: "تنظیمات حسابداری" },
    { key: "accounting.period.reopen", title: "باز کردن دورهٔ مالی بسته" },
    { key: "tax.credentials", title: "دسترسی سامانهٔ مودیان" },
  ]),
  ...section("website", "سایت", [
    { key: "website.pages", title: "ویرایش صفحه‌های سایت" },
    { key: "website.blog", title: "نوشتن وبلاگ" },
    { key: "website.seo", title: "تنظیمات سئو" },
    { key: "website.theme", title: "طراحی سایت" },
    { key: "website.domain", title: "دامنهٔ سایت" },
    { key: "website.scripts", title: "اسکریپت‌های سایت" },
  ]),
  ...section("assistant", "دستیار و استودیو", [
    { key: "chat.use", title: "کار با دستیار" },
    { key: "studio.view", title: "دیدن استودیو" },
    { key: "studio.create", title: "ساختن محتوا در استودیو", implies: ["studio.view"] },
    { key: "studio.manage", title: "مدیریت استودیو", implies: ["studio.create"] },
  ]),
  ...section("reports", "همهٔ گزارش‌ها", [
    { key: "reports.sales", title: "همهٔ گزارش‌های فروش", parts: SALES_REPORT_KEYS },
    { key: "reports.purchases", title: "همهٔ گزارش‌های خرید", parts: PURCHASE_REPORT_KEYS },
    { key: "reports.financial", title: "همهٔ گزارش‌های مالی", parts: FINANCIAL_REPORT_KEYS },
  ]),
  ...salesReports,
  ...purchaseReports,
  ...financialReports,
  ...section("settings", "تنظیمات فروشگاه", [
    { key: "settings.profile", title: "مشخصات کسب‌وکار" },
    { key: "settings.branches", title: "مدیریت شعبه‌ها", action: "manage" },
    { key: "settings.currencies", title: "تنظیمات ارز" },
    { key: "settings.inventory", title: "تنظیمات انبار" },
    { key: "settings.notifications", title: "تنظیمات اعلان و پیامک" },
    { key: "settings.sms_credit", title: "اعتبار پیامک" },
    { key: "settings.sandbox", title: "ساختن و بازنشانی تمرین" },
    { key: "shipping.manage", title: "تنظیمات ارسال" },
  ]),
  ...section("settings", "همکاران", [
    { key: "mobile.access", title: "ورود به اپ موبایل", action: "use" },
    { key: "roles.manage", title: "مدیریت نقش‌ها و دسترسی‌ها" },
    { key: "audit.settings", title: "تنظیمات سابقهٔ کارها" },
  ]),
];

/**
 * The union of all literal keys above, including those of the reports and the bundles. A new row
 * extends it, and code that names a removed key no longer compiles if it is checked against this
 * type.
 */
export type PermissionKey = (typeof records)[number]["key"];

/**
 * A row with its group and section, as the rest of the app sees it. The three relations are left
 * out of `Row` and declared again with `PermissionKey` in place of `string`.
 */
export type Permission = Omit<Row<PermissionKey>, "implies" | "needs" | "parts"> & {
  group: PermissionGroup;
  section: string;
  /**
   * Followed over any number of steps by `expandPermissions`. It also works backwards on removal:
   * without `cheques.view`, `cheques.manage` cannot be kept.
   */
  implies?: PermissionKey[];
  /**
   * `unmetNeeds` checks just these direct entries, while `permissionNeeds` also follows them
   * further and leaves out what the key already grants.
   */
  needs?: PermissionKey[];
  /**
   * Must not be empty: `every` is true for an empty list, so `completeBundles` would add such a
   * bundle to any set of keys. `toGrantKeys` puts the parts in place of the bundle's own key.
   */
  parts?: PermissionKey[];
};

/** All permissions of the app. Lists derived from this one, such as `PERMISSION_KEYS`, keep its order. */
export const PERMISSIONS = records as Permission[];
