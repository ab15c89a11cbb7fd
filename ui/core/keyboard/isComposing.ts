const KEY_TAKEN_BY_INPUT_METHOD = 229

/**
 * Whether the key belongs to an input composition (Korean, for one) and so must do nothing else.
 * Safari ends the composition before it sends the key that ended it: only the key code tells then.
 */
export function isComposing(
  event: KeyboardEvent | { readonly nativeEvent: KeyboardEvent },
): boolean {
  const key = 'nativeEvent' in event ? event.nativeEvent : event
  return key.isComposing || key.keyCode === KEY_TAKEN_BY_INPUT_METHOD
}
