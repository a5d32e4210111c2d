import { chatSiteChangesFromCardUtils } from "../hosted-service/assistant/site-changes";
import { parseCardData } from "./card-blocks";
import { flattenCardRows, groupCardRowsAsListCards } from "./card-rows";
import { convertListCardToMarkdownTable, listCardTitle } from "./card-table";
import { chatDocumentsFromCardUtils } from "./documents";
import { convertToolResultToCard, selectImportantToolCards } from "./tool-cards";

const item = (id: number, name = `کالای ${id}`) => ({ id, name, actions: ["view"] });
const block = (value: unknown) =>
  `<CardData>${typeof value === "string" ? value : JSON.stringify(value)}</CardData>`;

test("cards leave the text, and so does what only looks like one", () => {
  jest.spyOn(console, "warn").mockImplementation(() => {});
  jest.spyOn(console, "error").mockImplementation(() => {});
  const one = { type: "single", entityType: "product", data: item(1) };
  const broken = [
    "{not json",
    { type: "list", entityType: "product", items: [item(2), item(3, " ")] },
    { type: "single", entityType: "product", data: { ...item(4), id: "4" } },
    [one],
  ];
  const text = ["این هم کالا:", ...[one, ...broken].map(block), "همین."].join("\n");
  expect(parseCardData(text)).toEqual({
    text: expect.stringMatching(/^این هم کالا:\s+همین\.$/),
    cards: [one],
  });
  expect(parseCardData(" بدون کارت ").text).toBe(" بدون کارت ");
});

test.each([
  [
    "order_get",
    { id: 51, orderNumber: "#1024", items: [{ id: 901 }], customer: { id: 7, name: "مریم" } },
    "single order 51 سفارش ۱۰۲۴",
  ],
  ["product_get", { id: "12", name: "چای", unit: { id: 3, name: "عدد" } }, "single product 12 چای"],
  ["document_sale_create", { saleDocument: { id: 5 } }, "single order 5 سفارش —"],
  [
    "list_products",
    { items: [{ id: 1, name: "چای" }, { id: 2 }, { id: 3, name: "قند" }] },
    "list product 1 چای, 3 قند",
  ],
  ["customer_orders", { customer: { id: 7 } }, "single order 7 سفارش —"],
  ["find_customer", { results: [{ id: 7 }] }, "list customer 7 مشتری #7"],
  ["site_publish", { id: 1, name: "سایت" }, "nothing"],
  ["product_get", {}, "nothing"],
])("%s with %j gives %s", (toolName, payload, expected) => {
  const card = convertToolResultToCard(toolName, { success: true, payload });
  const told = (items: { id: number; name: string }[]) =>
    items.map(({ id, name }) => `${id} ${name}`).join(", ");
  if (!card || Array.isArray(card)) return expect("nothing").toBe(expected);
  const items = card.type === "single" ? [card.data] : card.items;
  expect(`${card.type} ${card.entityType} ${told(items)}`).toBe(expected);
});

test("a record is told before the list that it was found in, and only once", () => {
  const single = { toolName: "product_get", result: { payload: { id: 5, name: "چای" } } };
  const list = { toolName: "list_products", result: { payload: { items: [{ id: 5, name: "چای" }] } } };
  const order = { toolName: "order_get", result: { payload: { id: 5 } } };
  const kinds = (entries: unknown[]) =>
    selectImportantToolCards(entries).map(({ type, entityType }) => `${type} ${entityType}`);
  expect(kinds([list, single, single])).toEqual(["single product"]);
  expect(kinds([single, list, order])).toEqual(["single product", "list product", "single order"]);
  expect(kinds([null, [], { toolName: "order_get", result: "{}" }])).toEqual([]);
});

test("many records become one table for each kind", () => {
  const order = {
    id: 9,
    name: "سفارش",
    actions: [],
    orderNumber: "#1024",
    createdAt: "2024-05-01T10:30:00Z",
  };
  const cards = groupCardRowsAsListCards(
    flattenCardRows([
      { type: "single", entityType: "order", data: order },
      {
        type: "list",
        entityType: "product",
        items: [
          { ...item(1), price: 120000, active: true },
          { ...item(2), tags: ["تازه", " "] },
          { ...item(0) },
        ],
      },
    ]),
  );
  expect(cards.map(listCardTitle)).toEqual(["فهرست سفارش‌ها", "فهرست محصولات"]);
  expect(cards.map((card, index) => convertListCardToMarkdownTable(card, `t-${index}`))).toEqual([
    { key: "t-0-order", headers: ["شماره سفارش", "تاریخ"], rows: [["۱۰۲۴", "۱۴۰۳/۰۲/۱۲"]] },
    {
      key: "t-1-product",
      headers: ["شناسه", "نام", "قیمت", "وضعیت", "tags"],
      rows: [
        ["۱", "کالای 1", "۱۲۰٬۰۰۰", "فعال", "—"],
        ["۲", "کالای 2", "—", "—", "تازه"],
      ],
    },
  ]);
});

test("each document that the assistant wrote is offered once", () => {
  const order = { toolName: "order_create", result: { payload: { tool: { saleOrderId: 51 } } } };
  expect(
    chatDocumentsFromCardUtils([
      order,
      { toolName: "order_create", result: { success: false, payload: { id: 7 } } },
      null,
      { toolName: "purchase_create_draft", result: '{"tool":{"purchaseInvoiceId":"p3"}}' },
      { toolName: "purchase_create_draft", result: "{broken" },
      order,
    ]),
  ).toEqual([
    { kind: "order", id: "51" },
    { kind: "purchase", id: "p3" },
  ]);
});

test("changes of the site are gathered by layout", () => {
  const changes = chatSiteChangesFromCardUtils([
    { toolName: "create_storefront_layout", result: { payload: { layoutRef: "spring" } } },
    { toolName: "update_page_config", result: { payload: { id: 4, draft: true } } },
    { toolName: "publish_storefront_layout_changes", result: { payload: { ref: "spring" } } },
    { toolName: "activate_storefront_layout", result: { success: false, payload: { id: 8 } } },
  ]);
  expect(changes).toMatchObject([
    { layoutRef: "spring", created: true, published: true, draft: false },
    { layoutRef: null, pageId: 4, draft: true, created: false },
  ]);
});
