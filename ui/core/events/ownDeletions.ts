const running = new Set<string>()

/**
 * Runs the user's own deletion of a target ("document:12", "workspace:3"). News of it may overtake
 * the answer, and must not be told like somebody else's.
 */
export async function deleteOwn<Answer>(
  targetKey: string,
  deletion: () => Promise<Answer>,
): Promise<Answer> {
  running.add(targetKey)
  try {
    return await deletion()
  } finally {
    running.delete(targetKey)
  }
}

export function isOwnDeletion(targetKey: string): boolean {
  return running.has(targetKey)
}
