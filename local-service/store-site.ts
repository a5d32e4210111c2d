/*
 * Gives the app the shop's public address, its home page and a picture of that page. The picture
 * is drawn as SVG on each request from the shop's name, and nothing is stored.
 */
import { sandboxDomain } from "@/domain/sandbox/site-address";
import { catalogOf } from "./catalog/records";
import { type Ctx, can, type Feature } from "./context";
import { notFound, ok } from "./reply";

/**
 * The one page id that the screenshot route accepts.
 */
const HOME_PAGE = 1;

/**
 * The ampersand has to go first. In the other order "<" would become "&lt;" and then "&amp;lt;".
 */
const escaped = (text: string) => text.replace(/&/g, "&amp;").replace(/</g, "&lt;");

/** Draws an SVG in place of a screenshot of the shop's home page. */
function drawSite(c: Ctx): string {
  const { business } = c.var;
  // The tiles start at x 24, 214, 404 and 594, with gaps of 20. The last ends at 764, inside the
  // 800 wide canvas.
  const tiles = ["#f4e3d7", "#dcecee", "#e6ecdf", "#fbecc5"].map(
    (colour, index) =>
      `<rect x="${24 + index * 190}" y="300" width="170" height="150" rx="14" fill="${colour}"/>`,
  );
  // Later shapes are painted over earlier ones, so the white background comes first.
  return [
    '<svg xmlns="http://www.w3.org/2000/svg" width="800" height="900" viewBox="0 0 800 900">',
    '<rect width="800" height="900" fill="#fff"/><rect width="800" height="70" fill="#1f5f57"/>',
    `<text x="770" y="46" font-family="sans-serif" font-size="28" fill="#fff" text-anchor="end">${escaped(business.name)}</text>`,
    '<rect x="24" y="94" width="752" height="180" rx="18" fill="#d7e8e2"/>',
    '<circle cx="180" cy="184" r="56" fill="#8fbfae"/><rect x="420" y="150" width="320" height="22" rx="11" fill="#1f5f57"/>',
    '<rect x="500" y="190" width="240" height="14" rx="7" fill="#8fbfae"/>',
    ...tiles,
    "</svg>",
  ].join("");
}

/** The shop's public site, as far as the app shows it. */
export const storeSite: Feature = (app) => {
  app.get("/v0/business/store-url", (c) =>
    ok(c, { storeUrl: `https://${sandboxDomain(c.var.business.slug)}/` }),
  );

  app.get("/v0/pages/home", can("website.pages", "website.theme", "website.seo"), (c) =>
    ok(c, { id: HOME_PAGE, title: "صفحهٔ اصلی" }),
  );

  app.get("/v0/pages/:id/screenshot", can("website.pages", "website.theme", "website.seo"), (c) => {
    if (Number(c.req.param("id")) !== HOME_PAGE) return notFound(c, "این صفحه");
    // A shop without products has no picture, so the app has to handle a null URL.
    if (catalogOf(c.var).products.length === 0) return ok(c, { imageDataUrl: null, refreshing: false });
    // Base64 carries the "#" of the colours and a Persian shop name without further escaping in
    // the data URL.
    const image = Buffer.from(drawSite(c)).toString("base64");
    return ok(c, {
      imageDataUrl: `data:image/svg+xml;base64,${image}`,
      generatedAt: new Date().toISOString(),
      refreshing: false,
    });
  });
};
