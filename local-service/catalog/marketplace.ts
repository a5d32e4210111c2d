/*
 * Serves the settings, search and import steps of product import from a fixed list of listings. A
 * search result carries an `externalId`, which the import route needs to return the full product
 * draft. Import only returns that draft and adds nothing to the catalog.
 */
import { can, type Feature } from "../context";
import { pictureUrl } from "../files";
import { bodyOf, invalid, notFound, ok, textOf } from "../reply";

/**
 * Prices are full amounts, unlike the thousands in `KNOWN`. `externalId` must be unique because
 * import finds a listing by it.
 */
const LISTINGS = [
  {
    provider: "DIGIKALA",
    externalId: "dk-1042",
    title: "کتری لعابی طرح گل سرخ، دو و نیم لیتری",
    price: 1_280_000,
    discountPercent: 12,
    picture: "cookware",
  },
  {
    provider: "TOROB",
    externalId: "t-77120",
    title: "کتری استیل دسته‌چوبی",
    price: 940_000,
    discountPercent: 0,
    picture: "tableware",
  },
  {
    provider: "BASALAM",
    externalId: "b-5531",
    title: "کتری مسی دست‌کوب زنجان با روکش قلع و دستهٔ برنجی، مناسب اجاق گازی و زغالی",
    price: 3_650_000,
    discountPercent: 0,
    picture: "tea-coffee",
  },
];

/** Product import from online marketplaces. Every search finds the same kettles; only "ناموجود" finds nothing. */
export const marketplace: Feature = (app) => {
  app.get("/v0/settings/product-crawler", can("products.create", "products.edit"), (c) =>
    ok(c, { enabled: true, providers: LISTINGS.map(({ provider }) => provider) }),
  );

  app.post("/v0/products/crawler/search", can("products.create", "products.edit"), async (c) => {
    const query = textOf((await bodyOf(c)).query);
    if (!query) return invalid(c, "نام محصول یا لینک آن را بنویسید");
    // The score falls by 0.1 per position, giving 1, 0.9 and 0.8, so the order of the list is also
    // the ranking. The price goes out as text with Persian digits, whereas import sends it as a
    // number.
    const results = LISTINGS.map(({ price, picture, ...listing }, index) => ({
      provider: listing.provider,
      externalId: listing.externalId,
      title: listing.title,
      sourceUrl: `https://www.example.com/${listing.externalId}`,
      imageUrl: pictureUrl(c, picture),
      priceText: `${price.toLocaleString("fa-IR")} تومان`,
      score: 1 - index / 10,
    }));
    return ok(c, { results: /ناموجود/.test(query) ? [] : results });
  });

  app.post("/v0/products/crawler/import", can("products.create", "products.edit"), async (c) => {
    const { externalId } = await bodyOf(c);
    // The comparison is strict, so an `externalId` that is missing or not a string finds no
    // listing.
    const listing = LISTINGS.find((one) => one.externalId === externalId);
    if (!listing) return notFound(c, "این کالا");
    return ok(c, {
      product: {
        name: listing.title,
        description: "بدنهٔ مقاوم، دستهٔ نسوز و درِ چفت‌شونده؛ برای مهمانی‌های خانگی.",
        price: listing.price,
        discountPercent: listing.discountPercent,
        categoryHints: ["لوازم پخت‌وپز", "کتری و قوری"],
        attributes: { گنجایش: "۲٫۵ لیتر", رنگ: "سفید" },
        imageUrls: [pictureUrl(c, listing.picture)],
        warnings: ["رنگ عکس ممکن است با کالا فرق داشته باشد"],
      },
    });
  });
};
