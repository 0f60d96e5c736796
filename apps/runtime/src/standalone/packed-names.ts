/**
 * The ending of compressed copies. Builds contain them for the largest texts, for slow connections and servers that
 * don't compress.
 */
export const PACKED = ".gz";
/** A placeholder for the folder's address in a compressed script, which runs from a blob and so has no folder. */
export const SCRIPT_FOLDER = "halvane-scripts:/";
