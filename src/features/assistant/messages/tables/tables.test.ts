import { previewCaption, previewColumns, previewLayout } from "./report-preview";
import { nextSort, recordColumns, recordOfRow, sortRows, type TableSort } from "./table-rows";

const column = (...cells: string[]) => cells.map((cell) => [cell]);

test("sorting knows Persian numbers, and ends where it began", () => {
  const rows = column("۱٬۲۰۰", "900", "1,100");
  const seen: string[][][] = [];
  let sort: TableSort | null = null;
  for (let press = 0; press < 3; press += 1) {
    sort = nextSort(sort, 0);
    seen.push(sortRows(rows, sort));
  }
  const up = column("900", "1,100", "۱٬۲۰۰");
  expect(seen).toEqual([up, [...up].reverse(), rows]);
  expect(sortRows(column("پ", "ب", "12%", "5%"), nextSort(null, 0))).toEqual(column("5%", "12%", "ب", "پ"));
  const stock = column("۱٬۲۰۰ عدد", "1500", "900", "۲٫۵", "—");
  expect(sortRows(stock, nextSort(null, 0))).toEqual(column("—", "۲٫۵", "900", "۱٬۲۰۰ عدد", "1500"));
});

test.each([
  ["محصول", "۱۲", { entityType: "product", id: 12 }],
  ["دسته‌بندی محصول", "3", { entityType: "product", id: 3 }],
  ["Order", "#۱٬۰۲۴", { entityType: "order", id: 1024 }],
  ["سفارش", "ORD-1024", null],
  ["محصول", "0", null],
  ["کالا", "12", null],
])("a row of %s with id %s", (type, id, record) => {
  const columns = recordColumns({ key: "", headers: ["نوع", "شناسه"], rows: [] });
  expect(columns && recordOfRow([type, id], columns)).toEqual(record);
});

test("a report begins with the name and the last figures", () => {
  const row = ["۱", "چای", "۱۲۰٬۰۰۰", "تومان", "۶۲۶۱"];
  const headers = ["شناسه", "نام", "قیمت", "ارز", "بارکد"];
  const table = { key: "", headers, rows: [row] };
  expect(previewColumns(table)).toEqual([1, 2, 4]);
  expect(previewColumns({ ...table, rows: [["۱", "چای", "", "۱۴۰۳/۰۲/۱۵", "-"]] })).toEqual([1, 2, 3]);
  expect(previewColumns({ ...table, headers: ["#", "ردیف"], rows: [["1", "2"]] })).toEqual([0, 1]);
  const shownAt = (width: number) => previewLayout(table, width).map(({ column }) => column);
  expect([shownAt(318), shownAt(160)]).toEqual([
    [1, 2, 4],
    [1, 2],
  ]);
  expect(previewCaption(table)).toBe("۱ ردیف، ۵ ستون");
  expect(previewCaption({ ...table, rows: Array(12).fill(row) })).toBe("نمایش ۴ از ۱۲ ردیف");
});
