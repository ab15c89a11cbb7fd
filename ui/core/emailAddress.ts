/** The same test as the backend's: no white space, one "@", a dot inside the part after it. */
export function isEmailAddress(text: string): boolean {
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)
}
