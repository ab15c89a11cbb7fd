const ZERO = 48
const NINE = 57
const WHOLE_NUMBER = /^(?:0|[1-9]\d*)$/

/** Comparing a name with more others takes longer than a look into a set. */
const MOST_COMPARED = 16

/** Tells whether an object will have its members just as they follow each other in a JSON text. */
export class MemberNames {
  private readonly hashes: number[] = []
  private hashSet: Set<number> | undefined
  private lastNumber = -1

  /** False for a name that came before, and for one that objects put in another place. */
  add(text: string, start: number, end: number): boolean {
    return this.isInOrder(text, start, end) && this.isNew(hashOf(text, start, end))
  }

  /** Objects begin with the members named by whole numbers, from the smallest to the largest. */
  private isInOrder(text: string, start: number, end: number): boolean {
    const initial = text.charCodeAt(start)
    const mayBeNumber = initial >= ZERO && initial <= NINE
    const isNumber = mayBeNumber && WHOLE_NUMBER.test(text.slice(start, end))
    const number = isNumber ? Number(text.slice(start, end)) : Number.POSITIVE_INFINITY
    const isInOrder = !isNumber || number > this.lastNumber
    this.lastNumber = number
    return isInOrder
  }

  private isNew(hash: number): boolean {
    if (this.hashSet) return this.hashSet.size < this.hashSet.add(hash).size
    if (this.hashes.includes(hash)) return false
    this.hashes.push(hash)
    if (this.hashes.length === MOST_COMPARED) this.hashSet = new Set(this.hashes)
    return true
  }
}

function hashOf(text: string, start: number, end: number): number {
  let hash = 0
  for (let at = start; at < end; at += 1) hash = (hash * 31 + text.charCodeAt(at)) | 0
  return hash
}
