import { getCurrentAppLanguage } from './languageStore.ts'

/** A label of ours in a sentence: "Request body" becomes "request body", "API documents" stays. */
export function withinSentence(label: string): string {
  const isCapitalised = getCurrentAppLanguage() === 'en' && /^[A-Z][a-z]/.test(label)
  return isCapitalised ? label.charAt(0).toLowerCase() + label.slice(1) : label
}
