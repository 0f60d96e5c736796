/**
 * The file extension of compressed copies. Builds include one for each of the largest text files, because some
 * servers don't compress.
 */
export const PACKED = ".gz";
/** A placeholder for the folder's address in a compressed script, which runs from a blob and so has no folder. */
export const SCRIPT_FOLDER = "halvane-scripts:/";
