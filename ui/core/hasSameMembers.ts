/** Compares one level deep. */
export function hasSameMembers(one: object, other: object): boolean {
  const names = Object.keys(one)
  return (
    names.length === Object.keys(other).length &&
    names.every(
      (name) => name in other && Object.is(Reflect.get(one, name), Reflect.get(other, name)),
    )
  )
}
