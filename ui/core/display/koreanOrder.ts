/** The order of names, the same in both languages. */
export const compareInKorean = new Intl.Collator('ko').compare
