/** The default license of pictures and sounds made for the editor. */
export const ORIGINAL_LICENSE_ID = "halvane-original-assets";
/** The license of the current drawings, which replaces the default. */
export const CURRENT_ART_LICENSE_ID = "halvane-renaissance";
