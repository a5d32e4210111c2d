/*
 * Holds the script of the guided chats: for each goal, the ordered steps with the assistant's text
 * and the block to show. The steps are plain constants, built once when the module loads and
 * shared by all shops and chats. `goals.ts` walks through them by index and passes each one
 * through `stepOf` before it enters a chat, which gives the chat its own copy with the right
 * website URL. Several rules of that walk depend on the order of the steps here, so moving a step
 * can change what an answer leads to.
 */
import type {
  ChoiceBlockProps,
  DesignGalleryBlockProps,
  FinishBlockProps,
  FormBlockProps,
  PaletteBlockProps,
  ProductDraftsBlockProps,
  SitePreviewBlockProps,
  UploadBlockProps,
} from "@/domain/assistant/block-props";
import { sandboxDomain } from "@/domain/sandbox/site-address";
import { MAIN_SHOP } from "../sample/people";

/**
 * The steps are built before any shop is known, so they carry the sample shop's URL as a marker
 * that `stepOf` can find. A URL in a step must therefore start with this constant, as in
 * `${SITE}/preview`, of which only the domain part changes. Since `stepOf` goes through JSON, a
 * step may hold only plain data: a function or an undefined property would be lost in the copy.
 */
const SITE = `https://${sandboxDomain(MAIN_SHOP)}`;

/** Copies the step, with this shop's website URL in place of the sample shop's. */
export const stepOf = (slug: string, step: GoalStep): GoalStep =>
  JSON.parse(JSON.stringify(step).replaceAll(SITE, `https://${sandboxDomain(slug)}`));

/**
 * Links each kind of block to the type of its props. A new kind needs an entry here before `step`
 * accepts it.
 */
type Props = {
  choice: ChoiceBlockProps;
  form: FormBlockProps;
  upload: UploadBlockProps;
  palette: PaletteBlockProps;
  product_drafts: ProductDraftsBlockProps;
  design_gallery: DesignGalleryBlockProps;
  site_preview: SitePreviewBlockProps;
  finish: FinishBlockProps;
};

/**
 * This type alone doesn't tie `props` to `kind`, so a step written as a plain object could combine
 * a form with the props of a palette. Steps are therefore made with `step`, which checks the pair.
 */
export interface GoalStep {
  /**
   * Identifies the step within its goal. It is sent in the snapshot and in the block, while
   * progress itself is kept as an index.
   */
  code: string;
  title: string;
  /** The text of the assistant's message, shown with the block. */
  message: string;
  kind: keyof Props;
  props: Props[keyof Props];
}

/**
 * `K` is inferred from `kind`, so the compiler rejects props that belong to another kind. The
 * result is a plain `GoalStep`, in which that link is no longer visible.
 */
const step = <K extends keyof Props>(
  code: string,
  title: string,
  message: string,
  kind: K,
  props: Props[K],
): GoalStep => ({ code, title, message, kind, props });

/**
 * Builds the closing step of a goal. Its block takes no answer, and `settle` counts it as done as
 * soon as it is reached, so it has to be the last step. `more` is spread last and can thus replace
 * the default URL and next steps as well as add fields, as `store_setup` does with `nextGoals`.
 */
const finish = (title: string, message: string, more: Partial<FinishBlockProps> = {}) =>
  step("finish", "پایان", "کار تمام شد.", "finish", {
    title,
    message,
    url: SITE,
    nextSteps: [
      { value: "/products", label: "دیدن محصولات" },
      { value: "/home", label: "رفتن به خانه" },
    ],
    ...more,
  });

/**
 * Comes right after `photos` in both goals that use it. `settle` relies on this: after a skipped
 * upload it sends `withoutPhotos` in place of whatever step is next. A null price or stock is one
 * that the owner still has to fill in.
 */
const drafts = step(
  "products",
  "محصولات",
  "از روی عکس‌ها این محصولات را پیدا کردم. قیمت و موجودی را کامل کنید.",
  "product_drafts",
  {
    title: "محصولات پیشنهادی",
    drafts: [
      {
        id: "d1",
        name: "چای لاهیجان ممتاز ۴۵۰ گرمی",
        price: 285_000,
        stock: 12,
        categoryName: "چای و قهوه",
      },
      { id: "d2", name: "زعفران سرگل یک مثقالی", price: null, stock: null, categoryName: "ادویه" },
    ],
    remaining: 20,
    currencyLabel: "تومان",
    submitLabel: "ثبت محصولات",
    skipLabel: "بعداً",
  },
);

/** Replaces `drafts` if the owner skipped the photos: one empty draft to fill in. */
export const withoutPhotos: GoalStep = {
  ...drafts,
  message: "نام، قیمت و موجودی چند محصول را بنویسید.",
  props: {
    ...drafts.props,
    title: "محصولات",
    drafts: [{ id: "d1", name: "", price: null, stock: null }],
  } as ProductDraftsBlockProps,
};

/**
 * Skipping this step changes the next one: the owner gets an empty draft instead of the suggested
 * products. `settle` recognises the step by its kind, so any other upload step would have the same
 * effect on its successor.
 */
const photos = step("photos", "عکس محصولات", "از چند محصول عکس بگیرید.", "upload", {
  title: "عکس محصولات",
  hint: "هر عکس یک محصول، با نور کافی",
  maxFiles: 6,
  submitLabel: "فرستادن عکس‌ها",
  skipLabel: "عکس ندارم",
});

/**
 * The preview step in `store_setup` repeats the name and `layoutRef` of the first design as fixed
 * values, so a change to them here has to be made there too.
 */
const designs = [
  {
    id: "calm",
    name: "آرام",
    description: "ساده و روشن، با عکس‌های بزرگ",
    layoutRef: "layout-calm",
    colors: { primary: "#2f6f4f", secondary: "#d9e8df", background: "#ffffff" },
    sections: ["categories", "products", "about"],
  },
  {
    id: "bazaar",
    name: "بازارچه",
    description: "پر از رنگ، برای فروشگاهی با کالاهای زیاد",
    layoutRef: "layout-bazaar",
    colors: { primary: "#b4532f", secondary: "#f4e3d7", background: "#fffaf5" },
    sections: ["carousel", "products", "trust"],
  },
];

/**
 * The keys are the goal codes used in the URL, in `chat.goal`, in `nextGoals` and in the
 * suggestions, and `goals.ts` also compares with "store_setup" by name. Each goal needs a first
 * step to open with and a `finish` step at the end. In `store_setup` the design step must stand
 * directly before the preview, because asking for another design goes back exactly one step: the
 * preview has index 6, so `done` falls to 5, the design. A chat stores only the number of finished
 * steps, so inserting or moving steps shifts the position of chats already under way.
 */
export const GOALS: Record<string, { title: string; description: string; steps: GoalStep[] }> = {
  store_setup: {
    title: "راه‌اندازی فروشگاه",
    description: "قدم‌به‌قدم تا سایت آماده",
    steps: [
      step("identity", "مشخصات", "سلام! اول فروشگاهتان را بشناسیم.", "form", {
        title: "مشخصات فروشگاه",
        description: "این‌ها در سایت دیده می‌شوند.",
        fields: [
          { name: "name", type: "text", label: "نام فروشگاه", required: true, maxLength: 60 },
          { name: "phone", type: "tel", label: "تلفن", placeholder: "۰۹۱۲…" },
          { name: "province", type: "province", label: "استان", required: true },
          { name: "city", type: "city", label: "شهر", provinceField: "province", required: true },
        ],
        submitLabel: "ثبت مشخصات",
      }),
      step("trade", "زمینهٔ کار", "چه چیزهایی می‌فروشید؟", "choice", {
        title: "زمینهٔ کار",
        options: [
          { value: "food", label: "خوراکی", description: "چای، ادویه، خشکبار" },
          { value: "home", label: "لوازم خانه" },
          { value: "fashion", label: "پوشاک" },
        ],
        multiple: true,
        submitLabel: "ادامه",
      }),
      photos,
      drafts,
      step("colors", "رنگ‌ها", "رنگ سایت را انتخاب کنید.", "palette", {
        title: "رنگ سایت",
        options: [
          { value: "green", label: "سبز نارون", primary: "#2f6f4f", secondary: "#d9e8df", fromLogo: true },
          { value: "clay", label: "سفالی", primary: "#b4532f", secondary: "#f4e3d7", suggested: true },
          {
            value: "sea",
            label: "دریایی",
            primary: "#1f8a96",
            secondary: "#dcecee",
            tones: ["#10444a", "#1f8a96", "#7cc3ca", "#dcecee"],
          },
        ],
        submitLabel: "همین رنگ",
        pendingHint: "رنگ‌ها را روی طرح می‌گذارم…",
      }),
      step("design", "طرح", "یکی از این طرح‌ها را بردارید.", "design_gallery", {
        title: "طرح سایت",
        designs,
        pageId: 1,
      }),
      step("preview", "پیش‌نمایش", "سایت آماده است. نگاهی بیندازید.", "site_preview", {
        title: "پیش‌نمایش سایت",
        designName: "آرام",
        layoutRef: "layout-calm",
        pageId: 1,
        previewBaseUrl: `${SITE}/preview`,
        acceptLabel: "خوب است، منتشر شود",
        otherLabel: "طرح دیگری می‌خواهم",
      }),
      finish("فروشگاه شما باز شد", "سایت منتشر شد و مشتری‌ها می‌توانند سفارش بدهند.", {
        nextGoals: [{ code: "setup_payment", label: "تنظیم دریافت پول" }],
      }),
    ],
  },
  add_products: {
    title: "ثبت محصول",
    description: "با عکس یا دستی، چند دقیقه‌ای",
    steps: [photos, drafts, finish("محصولات ثبت شدند", "می‌توانید قیمت‌ها را هر وقت خواستید تغییر دهید.")],
  },
  setup_payment: {
    title: "تنظیم دریافت پول",
    description: "درگاه پرداخت یا کارت‌به‌کارت",
    steps: [
      step("method", "روش", "مشتری چطور پرداخت کند؟", "choice", {
        title: "روش دریافت پول",
        options: [
          { value: "card", label: "کارت‌به‌کارت", description: "بدون ثبت‌نام، همین حالا" },
          { value: "gateway", label: "درگاه پرداخت" },
        ],
        skipLabel: "فعلاً نه",
        pendingHint: "ثبت می‌کنم…",
      }),
      step("card", "شمارهٔ کارت", "شمارهٔ کارتی را که پول به آن برسد بنویسید.", "form", {
        title: "مشخصات کارت",
        fields: [
          { name: "card", type: "card_number", label: "شمارهٔ کارت", required: true },
          { name: "iban", type: "iban", label: "شبا" },
          { name: "owner", type: "text", label: "به نام", required: true },
        ],
        submitLabel: "ثبت کارت",
        secure: true,
      }),
      finish("دریافت پول آماده است", "از این پس مشتری‌ها می‌توانند پرداخت کنند."),
    ],
  },
  setup_delivery: {
    title: "تنظیم ارسال",
    description: "شهر مبدأ، روش و هزینهٔ ارسال",
    steps: [
      step("origin", "مبدأ و هزینه", "سفارش‌ها از کجا و با چه هزینه‌ای فرستاده شوند؟", "form", {
        title: "ارسال",
        fields: [
          { name: "province", type: "province", label: "استان مبدأ", required: true },
          { name: "city", type: "city", label: "شهر مبدأ", provinceField: "province", required: true },
          {
            name: "methods",
            type: "multi_select",
            label: "روش‌ها",
            options: [
              { value: "courier", label: "پیک" },
              { value: "post", label: "پست" },
            ],
          },
          { name: "cost", type: "money", label: "هزینهٔ ثابت" },
        ],
        submitLabel: "ثبت",
        skipLabel: "بعداً",
      }),
      finish("ارسال آماده است", "هزینه‌ها هنگام سفارش به مشتری نشان داده می‌شوند."),
    ],
  },
};
