/** What the address says to a page of the sheet, such as how many rows it is to show. */
export function sheetSetting(name: string): string | null {
  return new URLSearchParams(location.search).get(name)
}
