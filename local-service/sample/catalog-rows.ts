/**
 * Holds the sample catalogue as compact rows: categories with their products, and the units in
 * which goods are sold. Products are nested in their category, so a row doesn't name it, while
 * units and currencies are referred to by number and parent categories by name. The helpers `row`
 * and `colours` keep the product rows short. A field that a row leaves out stays undefined, so its
 * default is up to the code that reads the rows.
 */
export interface ProductRow {
  name: string;
  /** In thousands of tomans, or in units of `currencyId` if that is set. Null if the product has no price yet. */
  price: number | null;
  /** The quantity in the main and in the second branch, divided roughly equally among the variants. */
  stock: [number, number];
  /**
   * Left out if there is none, whereas a category without a description has null.
   */
  description?: string;
  /** The attribute in which the variants differ, and its values: `[value, price]` if a variant has its own price. */
  variants?: { key: string; values: (string | [string, number])[] };
  /**
   * The `id` of an entry in `UNITS`. No row below sets `PIECE`; goods sold by the piece simply
   * leave the unit out.
   */
  unitId?: number;
  /**
   * A percentage and not a fraction: 10 stands for a tenth, which on a price of 9800 comes to 980.
   */
  discountPercent?: number;
  /**
   * Also changes how `price` is read: the coffee maker's 79 means 79 dollars and not 79 thousand
   * tomans.
   */
  currencyId?: number;
  /**
   * Left out for goods that aren't limited to one way of selling.
   */
  saleKind?: "IN_PERSON_ONLY" | "ONLINE_ONLY";
  /**
   * This flag and the ones after it name the exception, so an ordinary product needs none of them.
   */
  inactive?: boolean;
  /**
   * Gift wrapping sets this, as its stock is 0 in both branches. Without the flag, its row would
   * look like that of the multi-purpose cloths, which are sold out.
   */
  infinite?: boolean;
  withoutCode?: boolean;
  /**
   * Leaving out `picture` isn't enough for a product without any picture, since it would then get
   * its category's drawing.
   */
  withoutPicture?: boolean;
  /** The name of the product's drawing. By default, the product gets its category's drawing. */
  picture?: string;
}

/**
 * Only products are nested. The categories form a flat list, in which a subcategory points to its
 * parent.
 */
export interface CategoryRow {
  /**
   * Also the key that `parent` uses, so a renamed category needs the same change in its
   * subcategories.
   */
  name: string;
  /**
   * Different for each category, as is `code`.
   */
  slug: string;
  code: string;
  /**
   * Has to be given even if there is no description, as null.
   */
  description: string | null;
  /**
   * The parent's `name`, written exactly the same, and not its `slug` or `code`. In the rows
   * below, a parent stands before its subcategories.
   */
  parent?: string;
  products: ProductRow[];
}

/**
 * Names for the unit ids that the code below refers to. Id 4, for lengths, has no name because no
 * product uses it, so the numbers jump from 3 to 5.
 */
const [PIECE, KILO, LITRE, PACK] = [1, 2, 3, 5];
/**
 * The id of a currency. That `LITRE` is also 3 means nothing, as units and currencies are numbered
 * separately.
 */
const DOLLAR = 3;

/**
 * Pieces and packs share the type `COUNT`, so only the `id` tells them apart. Rows refer to these
 * ids, so changing one here without its constant would give products another unit or none.
 */
export const UNITS = [
  { id: PIECE, type: "COUNT", typeLabel: "تعدادی", baseUnitLabel: "عدد" },
  { id: KILO, type: "WEIGHT", typeLabel: "وزنی", baseUnitLabel: "کیلوگرم" },
  { id: LITRE, type: "VOLUME", typeLabel: "حجمی", baseUnitLabel: "لیتر" },
  { id: 4, type: "LENGTH", typeLabel: "طولی", baseUnitLabel: "متر" },
  { id: PACK, type: "COUNT", typeLabel: "بسته‌ای", baseUnitLabel: "بسته" },
];

/**
 * The two quantities come in the order main branch, second branch: `9, 0` means nine in the main
 * branch and none in the second. The type of `more` leaves out the fields that have their own
 * parameter, because the spread comes last and would otherwise override them.
 */
const row = (
  name: string,
  price: number | null,
  main: number,
  second: number,
  more: Omit<ProductRow, "name" | "price" | "stock"> = {},
): ProductRow => ({ name, price, stock: [main, second], ...more });

/**
 * For variants that differ only in colour. The values are plain text without a price, so each
 * variant costs what the product costs: the kitchen towel at 75 has three colours at 75 each.
 */
const colours = (...values: string[]) => ({ key: "رنگ", values });

/**
 * The rows cover special cases on purpose of display and stock: a product without a price, one
 * that only the second branch has, and one that is inactive. If variants have their own prices,
 * the product's price needn't be the first of them: the tea has 420, its second variant's price,
 * and the pistachios have 980, which is neither 940 nor 1020. `sale.test.ts` finds the tea by the
 * start of its name and sells its second variant for 420,000, so its name, price and order of
 * variants can't change without the test.
 */
export const CATEGORY_ROWS: CategoryRow[] = [
  {
    name: "پخت‌وپز",
    slug: "cookware",
    code: "CK",
    description: "قابلمه، تابه و هرچه روی اجاق می‌رود",
    products: [
      row("قابلمه چدنی ۲۴ سانتی‌متری", 2450, 7, 3, {
        description: "لعاب دولایه، مناسب اجاق گاز و فر",
        variants: colours("قرمز", "سبز", "مشکی"),
      }),
      row("تابه گرانیتی دودسته", 1280, 12, 5, {
        description: "پوشش نچسب، همراه با درِ شیشه‌ای",
        picture: "pan",
        variants: {
          key: "اندازه",
          values: [
            ["۲۴ سانتی‌متر", 1280],
            ["۲۸ سانتی‌متر", 1520],
            ["۳۲ سانتی‌متر", 1790],
          ],
        },
      }),
      row("شیرجوش استیل", 480, 9, 0, { picture: "milk-pot", description: "گنجایش یک‌ونیم لیتر" }),
      row("زودپز ۷ لیتری", 3350, 3, 1, {
        picture: "pressure-cooker",
        description: "سوپاپ دوگانه و واشر یدکی",
      }),
      row("دیزی سنگی تک‌نفره", 390, 22, 14, { picture: "dizi", description: "تراش دست، همراه گوشت‌کوب چوبی" }),
      row("سرویس قابلمه ۱۲ پارچه با در پیرکس و دسته‌های نسوز مخصوص جهیزیه", 9800, 2, 0, {
        picture: "pot-set",
        discountPercent: 10,
      }),
    ],
  },
  {
    name: "سرو و پذیرایی",
    slug: "tableware",
    code: "TW",
    description: "ظرف‌های سفره و میز",
    products: [
      row("بشقاب سفالی لعاب‌دار", 165, 48, 30, {
        description: "کار دست، هر عدد با نقش کمی متفاوت",
        variants: colours("فیروزه‌ای", "لاجوردی"),
      }),
      row("کاسه ماست‌خوری سرامیکی", 85, 64, 40, { picture: "bowl" }),
      row("سرویس چای‌خوری ۶ نفره", 1450, 6, 2, {
        picture: "teapot",
        description: "شش فنجان، شش نعلبکی و یک قوری",
      }),
      row("پارچ و لیوان بلور", 720, 8, 4, { picture: "jug", description: "یک پارچ و شش لیوان" }),
      row("سینی چوبی دسته‌دار", 340, 15, 7, { picture: "tray", description: "چوب راش با روغن گیاهی" }),
      row("قاشق و چنگال ۲۴ پارچه", 1980, 0, 3, { picture: "cutlery", description: "استیل ضدزنگ" }),
    ],
  },
  {
    name: "نگهداری مواد غذایی",
    slug: "food-storage",
    code: "FS",
    description: null,
    parent: "پخت‌وپز",
    products: [
      row("ظرف شیشه‌ای درب‌دار", 145, 40, 25, {
        variants: {
          key: "گنجایش",
          values: [
            ["نیم لیتر", 145],
            ["یک لیتر", 195],
            ["دو لیتر", 260],
          ],
        },
      }),
      row("جاادویه‌ای ۶ تکه با پایه چوبی", 420, 11, 6, { description: "شیشه با درِ بامبو" }),
      row("نان‌دان فلزی", 560, 5, 2),
      row("کیسه زیپ‌دار فریزر", 68, 90, 75, { unitId: PACK, description: "بسته ۳۰ عددی" }),
      row("سبد میوه حصیری", 230, 13, 9, { description: "بافت دست گیلان" }),
      row("بطری روغن پاش‌دار", 115, 2, 1),
    ],
  },
  {
    name: "پارچه و منسوجات خانه",
    slug: "textiles",
    code: "TX",
    description: "رومیزی، حوله و دستگیره",
    products: [
      row("رومیزی قلمکار اصفهان", 890, 6, 4, {
        description: "چاپ دستی روی متقال",
        variants: {
          key: "اندازه",
          values: [
            ["۱۰۰ × ۱۰۰", 890],
            ["۱۴۰ × ۲۲۰", 1650],
          ],
        },
      }),
      row("حوله آشپزخانه نخی", 75, 55, 38, { variants: colours("سفید", "طوسی", "خردلی") }),
      row("دستگیره و دمکنی چهل‌تکه", 185, 17, 8, { description: "دوخت خانگی" }),
      row("پیش‌بند کتان", 260, 10, 3, { variants: colours("کرم", "سبز زیتونی") }),
      row("سفره ترمه", 1350, 3, 2, { description: "بافت یزد، یک در یک متر" }),
      row("کوسن گلیم‌بافت", 640, 4, 0, { saleKind: "ONLINE_ONLY" }),
    ],
  },
  {
    name: "شوینده و نظافت",
    slug: "cleaning",
    code: "CL",
    description: "پاکیزگی خانه با مواد کم‌ضرر",
    products: [
      row("صابون زیتون سنتی", 58, 120, 80, { description: "بدون اسانس، قالب ۱۵۰ گرمی" }),
      row("مایع ظرف‌شویی گیاهی", 95, 34, 21, {
        variants: {
          key: "گنجایش",
          values: [
            ["یک لیتر", 95],
            ["چهار لیتر", 320],
          ],
        },
      }),
      row("اسکاج لیف طبیعی", 35, 140, 95, { withoutCode: true }),
      row("سرکه سفید نظافت", 48, 60, 44, { unitId: LITRE }),
      row("جارو دستی گیاهی", 110, 9, 4, { withoutPicture: true }),
      row("دستمال چندمنظوره", 64, 0, 0, { unitId: PACK, description: "بسته ده‌تایی" }),
    ],
  },
  {
    name: "چای، قهوه و دمنوش",
    slug: "tea-coffee",
    code: "TC",
    description: "بسته‌بندی در خود فروشگاه",
    products: [
      row("چای سرگل لاهیجان", 420, 26, 18, {
        description: "چین بهاره، عطر طبیعی",
        variants: {
          key: "وزن",
          values: [
            ["۲۵۰ گرم", 230],
            ["۵۰۰ گرم", 420],
            ["یک کیلو", 790],
          ],
        },
      }),
      row("دمنوش به و سیب", 165, 30, 17, { unitId: PACK }),
      row("گل‌گاوزبان ممتاز", 285, 12, 6, { description: "خشک‌شده در سایه، بسته ۱۰۰ گرمی" }),
      row("قهوه عربیکا", 540, 14, 9, {
        variants: { key: "آسیاب", values: ["دانه", "اسپرسو", "فرانسه"] },
      }),
      row("قهوه‌ساز برقی وارداتی", 79, 4, 1, { currencyId: DOLLAR, description: "یک سال ضمانت تعویض" }),
      row("زعفران سرگل نیم مثقالی", 390, 35, 22, { description: "قائنات، همراه با آون کوچک" }),
    ],
  },
  {
    name: "برنج و حبوبات",
    slug: "grains",
    code: "GR",
    description: "فله و بسته‌بندی",
    products: [
      row("برنج هاشمی آستانه", 185, 320, 140, { unitId: KILO, description: "کشت امسال، بوجاری‌شده" }),
      row("عدس ریز کردستان", 92, 85, 40, { unitId: KILO }),
      row("لوبیا چیتی خمین", 128, 70, 35, { unitId: KILO }),
      row("نخود کرمانشاه", 98, 64, 28, { unitId: KILO }),
      row("لپه دیرپز آذرشهر", 136, 4, 12, { unitId: KILO }),
      row("ماش درشت", 88, 38, 0, { unitId: KILO, inactive: true }),
    ],
  },
  {
    name: "ادویه و چاشنی",
    slug: "spices",
    code: "SP",
    description: null,
    parent: "برنج و حبوبات",
    products: [
      row("زردچوبه آسیاب روز", 45, 70, 52, { unitId: PACK, description: "بسته ۱۰۰ گرمی" }),
      row("دارچین قلم", 72, 40, 31, { unitId: PACK }),
      row("رب انار ملس", 195, 28, 16, { description: "شیشه ۷۰۰ گرمی، بدون شکر" }),
      row("سرکه سیب خانگی", 110, 19, 11, { unitId: LITRE }),
      row("ترشی لیته", 165, 9, 5, { saleKind: "IN_PERSON_ONLY", unitId: KILO }),
      row("ادویه پلویی هفت‌گیاه", 88, 44, 27, { withoutPicture: true }),
    ],
  },
  {
    name: "خشکبار و آجیل",
    slug: "nuts",
    code: "NT",
    description: "بوداده و خام",
    products: [
      row("پسته احمدآقایی", 980, 24, 13, {
        unitId: KILO,
        variants: {
          key: "نوع",
          values: [
            ["خام", 940],
            ["بوداده زعفرانی", 1020],
          ],
        },
      }),
      row("مغز گردوی تویسرکان", 760, 18, 9, { unitId: KILO, description: "گردوی امسال، نیمه سفید" }),
      row("انجیر خشک استهبان", 520, 20, 11, { unitId: KILO }),
      row("توت خشک", 340, 15, 7, { unitId: KILO }),
      row("خرمای مضافتی بم", 175, 33, 24, { unitId: PACK, description: "جعبه ۶۰۰ گرمی، تازه" }),
      row("آجیل شب یلدا", null, 0, 0, { unitId: KILO, description: "با نزدیک‌شدن یلدا قیمت می‌خورد" }),
    ],
  },
  {
    name: "عسل، مربا و هدیه",
    slug: "honey-gifts",
    code: "HG",
    description: "سوغاتی و بسته‌های هدیه",
    parent: "خشکبار و آجیل",
    products: [
      row("عسل گون کوهستان", 680, 16, 10, {
        description: "برداشت الیگودرز، با برگه آزمایش",
        variants: {
          key: "وزن",
          values: [
            ["نیم کیلو", 360],
            ["یک کیلو", 680],
          ],
        },
      }),
      row("مربای بهارنارنج", 210, 21, 12, { description: "پخت خانگی شمال" }),
      row("ارده کنجد", 240, 17, 8),
      row("سوهان عسلی دستی", 320, 11, 6, { discountPercent: 15, unitId: PACK }),
      row("جعبه هدیه «صبحانه ایرانی»", 1480, 5, 2, { description: "عسل، مربا، ارده و چای در جعبه چوبی" }),
      row("بسته‌بندی کادویی", 45, 0, 0, { infinite: true, withoutCode: true }),
    ],
  },
];
