import { dirname } from "node:path";

/** The messages of an error and all its causes, because bundlers wrap the useful one in others. */
const wholeText = (error) => (error ? `${error.code} ${error.message}\n${wholeText(error.cause)}` : "");

/**
 * Matches the errors of a library that Windows blocks. Most errors contain the name of the blocked file. Lightning
 * CSS hides this error, and reports the next file that it tried to load.
 */
const REFUSED_BY_WINDOWS = /spawn UNKNOWN|node_modules\S*\.node$|lightningcss\S*\.node'/m;

/** Explains why an installed package can't be used, and what to do. Returns undefined for other errors. */
export function packageFailure(/** @type {unknown} */ error) {
  const text = wholeText(error);
  if (process.platform === "win32" && REFUSED_BY_WINDOWS.test(text)) {
    return `Windows blocks a part of Halvane. If this computer belongs to a school or company, ask its administrator to allow the programs in ${dirname(import.meta.dirname)}. If it's your own, turn off "Smart App Control" in Windows Security, under "App & browser control".`;
  }
  if (/MODULE_NOT_FOUND|ERR_INVALID_PACKAGE_CONFIG|Cannot find (module|native binding)/.test(text)) {
    return "The installed packages are damaged. Delete the folder node_modules, then try again.";
  }
  return undefined;
}
