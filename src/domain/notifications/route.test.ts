/*
 * Checks how a notification's link becomes an app route: known panel pages lead to their screens,
 * while other links, and screens the user may not open, lead to the notification list.
 */
import { notificationRoute } from "./route";

/**
 * The upper-case letters show that the page matches in either case, while the route comes out in
 * lower case.
 */
const id = "0198ABCD-0000-7000-8000-00000000000F";

test.each([
  ["/orders/12", "/orders/12"],
  ["/orders/12/", "/notifications"],
  ["/orders/12?then=/settings", "/notifications"],
  ["/orders/12\n", "/notifications"],
  [`/sales/online-orders/${id}`, `/orders/online/${id.toLowerCase()}`],
  [`/sales/online-orders/${id}0`, "/notifications"],
  ["/inventory/expiry", "/inventory/low-stock"],
  ["https://example.com/orders/12", "/notifications"],
  [null, "/notifications"],
])("the link %j opens %s", (link, route) => {
  expect(notificationRoute(link, () => true)).toBe(route);
});

test("a screen that the user may not open gives way to the list", () => {
  expect(notificationRoute("/orders/12", (href) => href !== "/orders/12")).toBe("/notifications");
});
