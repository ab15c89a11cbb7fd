/** Makes the result for each value once: for what is dear to make from data that never changes. */
export function oncePerValue<Value extends object, Result extends object>(
  make: (value: Value) => Result,
): (value: Value) => Result {
  const results = new WeakMap<Value, Result>()
  return (value) => {
    const result = results.get(value) ?? make(value)
    results.set(value, result)
    return result
  }
}
