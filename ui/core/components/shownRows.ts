interface BranchContent<Branch> {
  readonly branches: readonly Branch[]
  readonly rows: readonly unknown[]
}

/** How many rows stand in open branches, however deep. A closed branch has no content: `null`. */
export function countShownRows<Branch>(
  branches: readonly Branch[],
  contentOf: (branch: Branch) => BranchContent<Branch> | null,
): number {
  return branches.reduce((sum, branch) => {
    const content = contentOf(branch)
    return content ? sum + content.rows.length + countShownRows(content.branches, contentOf) : sum
  }, 0)
}
