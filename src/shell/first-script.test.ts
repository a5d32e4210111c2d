import { readdirSync, readFileSync } from "node:fs";

test("a layout that names its first screen comes in the first script", () => {
  const [, pattern] = readFileSync("src/shell/first-script.tsx", "utf8").match(/^ +\/(.+)\/,$/m) ?? [];
  const files = readdirSync("src/app", { recursive: true, encoding: "utf8" });
  const naming = files.filter(
    (file) =>
      file.endsWith("_layout.tsx") && readFileSync(`src/app/${file}`, "utf8").includes("unstable_settings"),
  );
  expect(naming).not.toEqual([]);
  expect(naming.filter((file) => !new RegExp(pattern).test(`./${file.replaceAll("\\", "/")}`))).toEqual([]);
});
