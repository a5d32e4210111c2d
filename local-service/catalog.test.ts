/*
 * Exercises the catalogue routes through whole requests to a freshly created service, from search
 * filters to permissions and variant attributes. Each test case creates its own service and signs
 * in by way of ask, so records changed in one are meant not to reach the next. The expected counts
 * and ids depend on the sample data, and change with it.
 */
import { createService } from "./service";

type Reply = {
  success: boolean;
  code?: string;
  message?: string;
  payload: { id: number; total: number; items: { name: string }[] };
};

/**
 * Binds the session headers of one user to a request function. The reply is cast, not checked, so
 * Reply lists just the fields that the tests read.
 */
function ask(service: ReturnType<typeof createService>, user: "owner" | "warehouse" | "cashier") {
  const { headers } = service.session(user);
  return async (method: string, url: string, body?: object) => {
    const response = await service.request(url, { method, headers, body: body && JSON.stringify(body) });
    return (await response.json()) as Reply;
  };
}

it.each([
  [
    "words in any order, from an Arabic keyboard",
    "q=%D9%84%D8%A7%D9%87%D9%8A%D8%AC%D8%A7%D9%86+%DA%86%D8%A7%D9%8A",
    1,
  ],
  ["a scanned code", "q=6264120000102", 1],
  ["products without a picture", "missing=image", 2],
  ["inactive ones", "status=inactive", 1],
  ["one category", "categoryIds=3", 6],
])("finds %s", async (_case, query, total) => {
  // The limit of 50 is far above the expected totals, so the page must hold all matches and its
  // length can be compared with total.
  const { payload } = await ask(createService(), "owner")(
    "GET",
    `/v0/products/page?limit=50&offset=0&${query}`,
  );
  expect(payload.total).toBe(total);
  expect(payload.items).toHaveLength(total);
});

it("keeps what is in use and what the user may not touch", async () => {
  const service = createService();
  // The three users share one service, which lets the owner read back what the warehouse user
  // creates further down.
  const [owner, warehouse, cashier] = [
    ask(service, "owner"),
    ask(service, "warehouse"),
    ask(service, "cashier"),
  ];
  expect(await owner("DELETE", "/v0/categories/1")).toMatchObject({
    code: "IN_USE",
    message: "این دسته کالا دارد",
  });
  expect(await owner("DELETE", "/v0/branches/2")).toMatchObject({ code: "IN_USE" });
  expect(await owner("PATCH", "/v0/categories/1", { parentId: 3 })).toMatchObject({ code: "VALIDATION" });
  expect(await warehouse("PUT", "/v0/products/1/price", { price: 1, currencyId: 1 })).toMatchObject({
    code: "PERMISSION_DENIED",
  });
  expect(await cashier("POST", "/v0/units", { type: "COUNT" })).toMatchObject({ code: "PERMISSION_DENIED" });

  // The user who was just refused a price change may still set a price while creating a product,
  // and the owner then sees it as catalogPrice.
  const made = await warehouse("POST", "/v0/products", {
    name: "نبات زعفرانی",
    categoryIds: [10],
    price: 95_000,
  });
  expect((await owner("GET", `/v0/products/${made.payload.id}`)).payload).toMatchObject({
    name: "نبات زعفرانی",
    catalogPrice: { amount: 95_000 },
  });
});

it("names the value of a variant by its id in the list of values", async () => {
  const owner = ask(createService(), "owner");
  // Reply describes no variants, hence the cast by way of unknown.
  type Words = { payload: { variants: { attributes: object[] }[] } };
  const product = (await owner("GET", "/v0/products/1")) as unknown as Words;
  const [{ keyId, id, value }] = product.payload.variants[1].attributes as Record<string, string>[];
  const { payload } = await owner("GET", `/v0/products/attribute-keys/${keyId}/values`);
  // The id and the value must occur in the same entry; finding each in a different one would not
  // pass.
  expect(payload).toContainEqual(expect.objectContaining({ id, value }));
});
