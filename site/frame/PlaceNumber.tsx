/** "01" for the first of a list. */
export function PlaceNumber({ index }: { readonly index: number }) {
  return <span className="qv-number">{String(index + 1).padStart(2, '0')}</span>
}
