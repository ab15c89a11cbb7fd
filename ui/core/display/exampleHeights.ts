/** Pixels that the code of the example panel has at least. */
export const REQUEST_CODE_MIN_HEIGHT = 220
export const RESPONSE_CODE_MIN_HEIGHT = 320
