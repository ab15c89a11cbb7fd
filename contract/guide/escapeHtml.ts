const ENTITIES: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}

/** A text as HTML that shows it, in element content and in quoted attributes. */
export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, toEntity)
}

/** The same for a text that may have been escaped before: what `escapeHtml` writes stays. */
export function escapeHtmlOnce(text: string): string {
  return text.replace(/&(?!(?:amp|lt|gt|quot|#39);)|[<>"']/g, toEntity)
}

function toEntity(character: string): string {
  return ENTITIES[character] ?? character
}
