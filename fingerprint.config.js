// Defines what counts as the app's native code, besides its packages and patches: an over-the-air update only reaches
// builds with the same native code. Of the settings, only the contents of app.json and app.config.js count. The values
// of a single build, such as its number or push credentials, do not: they are often not set when an update is sent.
const { readFileSync } = require("node:fs");
const { join } = require("node:path");

const read = (file) => readFileSync(join(__dirname, file), "utf8");
// Expo's tools reformat app.json and write the account's name into it as "owner": neither may count.
const settings = JSON.stringify(require("./app.json"), (name, value) =>
  name === "owner" ? undefined : value,
);
const contents = [settings, read("app.config.js"), read("native/HttpClient.kt")];

module.exports = {
  sourceSkips: ["ExpoConfigAll", "PackageJsonScriptsAll", "GitIgnore"],
  ignorePaths: ["eas.json"],
  extraSources: [
    {
      type: "contents",
      id: "native",
      contents: contents.join("\n"),
      reasons: ["native"],
    },
  ],
};
