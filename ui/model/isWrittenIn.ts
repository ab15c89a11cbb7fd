/** Whether it says more than the same thing does when it was just added. Ids and levels say nothing. */
export function isWrittenIn<Thing>(thing: Thing, added: NoInfer<Thing>): boolean {
  return contentOf(thing) !== contentOf(added)
}

function contentOf(thing: unknown): string {
  return JSON.stringify(thing, (name, value) =>
    name === 'id' || name === 'depth' ? undefined : value,
  )
}
