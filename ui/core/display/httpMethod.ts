import { HTTP_METHODS } from '../../../contract/api/rows.ts'

const COLOURED: ReadonlySet<string> = new Set(HTTP_METHODS)

export function normalizeMethodText(method: string): string {
  return method.trim().toUpperCase()
}

export function methodAllowsBody(method: string): boolean {
  return normalizeMethodText(method) !== 'HEAD'
}

/** Methods whose requests are usually sent without a body. */
export function isBodylessMethod(method: string): boolean {
  return ['GET', 'HEAD'].includes(normalizeMethodText(method))
}

export function methodColorVar(method: string): string {
  const name = normalizeMethodText(method)
  return COLOURED.has(name)
    ? `var(--docs-method-badge-${name.toLowerCase()}-text)`
    : 'var(--app-text-strong)'
}

export function methodBadgeClass(method: string): string {
  const name = normalizeMethodText(method)
  return `docs-method-badge-${COLOURED.has(name) ? name.toLowerCase() : 'default'}`
}
