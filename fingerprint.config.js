// What makes up the native half of the app, beside its packages and patches. Of the settings only what these files say
// counts: those of a single build, such as its number or push credentials, are often unset when an update is sent.
const { readFileSync } = require("node:fs");
const { join } = require("node:path");

const read = (file) => readFileSync(join(__dirname, file), "utf8");
// Expo's tools lay app.json out anew and write the account's name into it, so only what else it says counts.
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
