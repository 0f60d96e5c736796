/** A build brings its largest texts a second time, packed, for slow lines and servers that pack nothing. */
export const PACKED = ".gz";
/** Stands in a packed script for the address of its folder: it has none of its own. */
export const SCRIPT_FOLDER = "halvane-scripts:/";
