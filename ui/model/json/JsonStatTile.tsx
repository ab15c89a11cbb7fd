/** One figure about a JSON text, in a list of definitions. */
export function JsonStatTile({ label, value }: { readonly label: string; readonly value: string }) {
  return (
    <div className="app-tools-stat">
      <dt>{label}</dt>
      <dd title={value}>{value}</dd>
    </div>
  )
}
