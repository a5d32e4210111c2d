/*
 * Checks which host names and authorities are accepted, in what form, and which error code each
 * refusal carries. The tables run through one helper that turns a refusal into its code, so
 * accepted and refused inputs share the same assertion.
 */
import {
  canonicalizeCustomDomain,
  canonicalizePersistedHostname,
  canonicalizePublicHostname,
  canonicalizeRequestAuthority,
  HostnameCanonicalizationError,
  isCanonicalAsciiHostname,
} from "./hostname";

/**
 * Errors of other kinds are thrown again, so an unexpected failure breaks the test instead of
 * passing as a result.
 */
function outcome(work: () => unknown) {
  try {
    return work();
  } catch (error) {
    if (error instanceof HostnameCanonicalizationError) return error.code;
    throw error;
  }
}

test.each([
  ["  Shop.Naroon.IR. ", "shop.naroon.ir"],
  ["نارون.ir", "xn--mgbu5dcj.ir"],
  ["ｎａｒｏｏｎ.ir", "naroon.ir"],
  ["   ", "EMPTY_HOSTNAME"],
  ["naroon.ir/shop", "DISALLOWED_HOST_SYNTAX"],
  ["naroon.ir..", "INVALID_HOSTNAME"],
  ["naroon..ir", "INVALID_HOSTNAME"],
  ["my_shop.ir", "INVALID_HOSTNAME"],
  ["naroon", "INVALID_HOSTNAME"],
  [`${"a".repeat(64)}.ir`, "INVALID_HOSTNAME"],
  ["naroon.999", "INVALID_HOSTNAME"],
  ["[::1]", "IP_HOST_NOT_ALLOWED"],
  ["0x7f.1", "IP_HOST_NOT_ALLOWED"],
  ["2130706433", "IP_HOST_NOT_ALLOWED"],
  ["localhost", "LOCALHOST_NOT_ALLOWED"],
])("the host name %j becomes %s", (hostname, expected) => {
  expect(outcome(() => canonicalizePersistedHostname({ hostname }))).toBe(expected);
});

test.each([
  ["naroon.ir", "naroon.ir"],
  ["naroon.github.io", "naroon.github.io"],
  ["co.ir", "PUBLIC_SUFFIX_NOT_ALLOWED"],
  ["naroon.nosuchsuffix", "PUBLIC_SUFFIX_NOT_ALLOWED"],
  ["shop.localhost", "SPECIAL_USE_HOST_NOT_ALLOWED"],
  ["router.home.arpa", "SPECIAL_USE_HOST_NOT_ALLOWED"],
])("the public host name %s becomes %s", (hostname, expected) => {
  // "co.ir" is itself a public suffix, so nothing registrable is left, while "naroon.github.io" is
  // a name under a private suffix.
  expect(outcome(() => canonicalizePublicHostname({ hostname }))).toBe(expected);
});

test("a shop's own domain is none of the platform's", () => {
  const platform = { mainDomain: "main.ir", tenantBaseDomain: "shops.ir", platformHostname: "localhost" };
  const domain = (hostname: string) => outcome(() => canonicalizeCustomDomain({ hostname, ...platform }));
  // Only the tenant base domain is compared here, because it takes precedence over the main
  // domain; that is why "naroon.main.ir" passes. "myshops.ir" passes because no dot comes before
  // "shops.ir".
  expect(domain("naroon.shops.ir")).toBe("PLATFORM_NAMESPACE_NOT_ALLOWED");
  expect(domain("naroon.main.ir")).toBe("naroon.main.ir");
  expect(domain("myshops.ir")).toBe("myshops.ir");
});

test.each([
  ["naroon.ir:080", { hostname: "naroon.ir", port: 80 }],
  ["naroon.ir", { hostname: "naroon.ir", port: null }],
  ["naroon.ir:0", "INVALID_PORT"],
  ["naroon.ir:65536", "INVALID_PORT"],
  ["naroon.ir:", "INVALID_PORT"],
  [":80", "EMPTY_HOSTNAME"],
  ["::1", "IP_HOST_NOT_ALLOWED"],
  ["[::1]:80", "IP_HOST_NOT_ALLOWED"],
])("the authority %j becomes %j", (authority, expected) => {
  // "::1" has more than one colon, so it is refused as an IP address before a port is read.
  expect(outcome(() => canonicalizeRequestAuthority({ authority }))).toEqual(expected);
});

test("only the form that is stored counts as canonical", () => {
  expect(
    ["naroon.ir", "Naroon.ir", "naroon.ir.", "نارون.ir", ""].map((hostname) =>
      isCanonicalAsciiHostname({ hostname }),
    ),
  ).toEqual([true, false, false, false, false]);
});
