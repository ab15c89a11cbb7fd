/** The first of these that are at most so large together, and in any case the first few. */
export function firstWithinSize<Sized extends { readonly size: number }>(
  all: readonly Sized[],
  most: number,
  inAnyCase = 0,
): readonly Sized[] {
  let size = 0
  return all.filter((one, index) => {
    size += one.size
    return index < inAnyCase || size <= most
  })
}
