// What makes up the native half of the app, beside its packages and patches. Of the settings only what these files say
// counts: those of a single build, such as its number or push credentials, are often unset when an update is sent.
const { readFileSync } = require("node:fs");
const { join } = require("node:path");

const files = ["app.json", "app.config.js", "native/HttpClient.kt"];

module.exports = {
  sourceSkips: ["ExpoConfigAll", "PackageJsonScriptsAll", "GitIgnore"],
  ignorePaths: ["eas.json"],
  extraSources: [
    {
      type: "contents",
      id: "native",
      contents: files.map((file) => readFileSync(join(__dirname, file), "utf8")).join("\n"),
      reasons: ["native"],
    },
  ],
};
