/*
 * Checks that saving a form overwrites no more than what the user edited. A test opens the form,
 * changes other properties directly in the service's record, edits one field and saves, and then
 * expects both changes in the record. An app that sent back the whole record as it was loaded
 * would fail here.
 */
import { catalogOf } from "../local-service/catalog/records";
import { customersOf } from "../local-service/sample/customers";
import { suppliersOf } from "../local-service/sample/suppliers";
import type { Service } from "../local-service/service";
import { expect, test } from "./fixtures";

const catalog = (shop: Service) => catalogOf(shop.at("naroon"));
/**
 * Finds a record by its numeric id, which may differ from the id in the path of the form, as it
 * does for the supplier.
 */
const idIs = (id: number) => (one: { id: number | null }) => one.id === id;

// For each form: its path, the field that the user edits, the save button, the field's name in the record, the record,
// and what a colleague has changed in the record since the form was opened.
const FORMS: [string, string, string, string, (shop: Service) => object | undefined, object][] = [
  [
    "customer/2",
    "نام",
    "ذخیره مشتری",
    "firstName",
    (shop) => customersOf(shop.at("naroon")).find(idIs(2)),
    { mobile: "09350001122", customerGroupIds: [3] },
  ],
  [
    "supplier/csupplier0002",
    "نام",
    "ذخیره تامین‌کننده",
    "name",
    (shop) => suppliersOf(shop.at("naroon")).find(idIs(2)),
    { mobile: "09350001122" },
  ],
  [
    "category/2",
    "نام دسته‌بندی",
    "ذخیره دسته‌بندی",
    "name",
    (shop) => catalog(shop).categories.find(idIs(2)),
    { active: false, description: "ظروف لعابی" },
  ],
  [
    "branch/2",
    "نام شعبه",
    "ذخیره شعبه",
    "name",
    (shop) => catalog(shop).branches.find(idIs(2)),
    { address: "میدان هفت‌حوض" },
  ],
  [
    "product/4",
    "عنوان محصول",
    "ذخیره محصول",
    "name",
    (shop) => catalog(shop).products.find(idIs(4)),
    { description: "با دو واشر", active: false, specs: [{ label: "وزن", value: "۳ کیلو" }] },
  ],
];

for (const [path, label, save, field, recordOf, changes] of FORMS) {
  test(`what a colleague has changed stays when ${path} is saved`, async ({ page, shop, signIn }) => {
    await signIn();
    await page.goto(`/${path}`);
    const name = page.getByRole("textbox", { name: label, exact: true });
    // Waits until the form has loaded. A change made earlier would already be in the form, and the
    // test would prove nothing.
    await expect(name).not.toHaveValue("");
    // Changes the record in place, without the page knowing.
    Object.assign(recordOf(shop) ?? {}, changes);
    await name.fill("نام تازه");
    await page.getByRole("button", { name: save, exact: true }).click();
    // The form closes after a successful save, so the record is ready to be compared.
    await expect(name).toBeHidden();
    expect(recordOf(shop)).toMatchObject({ ...changes, [field]: "نام تازه" });
  });
}
