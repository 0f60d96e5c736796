import { dirname } from "node:path";

/** Bundlers put the error that tells most behind several others. */
const wholeText = (error) => (error ? `${error.code} ${error.message}\n${wholeText(error.cause)}` : "");

/** Windows names the file that it doesn't load. One package hides that, and says what it has looked for next. */
const REFUSED_BY_WINDOWS = /spawn UNKNOWN|node_modules\S*\.node$|lightningcss\S*\.node'/m;

/** Why an installed package can't be used, and what to do. Nothing where something else has failed. */
export function packageFailure(/** @type {unknown} */ error) {
  const text = wholeText(error);
  if (process.platform === "win32" && REFUSED_BY_WINDOWS.test(text)) {
    return `Windows doesn't let a part of Halvane run. If this computer belongs to a school or company, ask its administrator to allow the programs in ${dirname(import.meta.dirname)}. If it is your own, turn "Smart App Control" off: you find it in the program Windows Security, under "App & browser control".`;
  }
  if (/MODULE_NOT_FOUND|ERR_INVALID_PACKAGE_CONFIG|Cannot find (module|native binding)/.test(text)) {
    return "The installed packages are damaged. Delete the folder node_modules, then try again.";
  }
  return undefined;
}
