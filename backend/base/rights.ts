import type { Id } from '../../contract/api/common.ts'
import type { WorkspaceRole } from '../../contract/api/workspaces.ts'
import { BASE_ROLES, isAtLeast, type Right } from '../../contract/rights.ts'
import type { Reader } from '../database/database.ts'

/**
 * What one member may do in the workspace: by role, by a grant on the thing itself, or by a grant on a
 * category above it. Grants are read only when the role is not enough.
 */
export class Rights {
  readonly #database: Reader
  readonly #memberId: Id
  readonly #role: WorkspaceRole
  #granted: Granted | undefined

  constructor(database: Reader, memberId: Id, role: WorkspaceRole) {
    this.#database = database
    this.#memberId = memberId
    this.#role = role
  }

  /** `id` is null for a document that is still to be made in the category. */
  onDocument(right: Right, document: { id: Id | null; categoryId: Id | null }): boolean {
    return (
      isAtLeast(this.#role, BASE_ROLES.DOCUMENT[right]) ||
      (document.id !== null && this.#grants().documents[right].has(document.id)) ||
      (document.categoryId !== null && this.#grants().categories[right].has(document.categoryId))
    )
  }

  onCategory(right: Right, categoryId: Id): boolean {
    return (
      isAtLeast(this.#role, BASE_ROLES.CATEGORY[right]) ||
      this.#grants().categories[right].has(categoryId)
    )
  }

  /** Whether there may be anything at all that the member has the right on. */
  anywhere(right: Right): boolean {
    return (
      isAtLeast(this.#role, BASE_ROLES.DOCUMENT[right]) ||
      this.#grants().documents[right].size > 0 ||
      this.#grants().categories[right].size > 0
    )
  }

  #grants(): Granted {
    this.#granted ??= readGrants(this.#database, this.#memberId)
    return this.#granted
  }
}

type IdsByRight = Readonly<Record<Right, ReadonlySet<Id>>>

interface Granted {
  readonly documents: IdsByRight
  /** With all categories below the granted ones. */
  readonly categories: IdsByRight
}

interface GrantRow {
  id: Id
  can_edit: number
  can_review: number
  can_publish: number
}

function readGrants(database: Reader, memberId: Id): Granted {
  return {
    documents: byRight(database.all<GrantRow>`
      SELECT document_id AS id, can_edit, can_review, can_publish
      FROM grants WHERE member_id = ${memberId} AND document_id IS NOT NULL`),
    categories: byRight(database.all<GrantRow>`
      WITH RECURSIVE covered (id, can_edit, can_review, can_publish) AS (
        SELECT category_id, can_edit, can_review, can_publish
        FROM grants WHERE member_id = ${memberId} AND category_id IS NOT NULL
        UNION
        SELECT categories.id, can_edit, can_review, can_publish
        FROM categories JOIN covered ON categories.parent_id = covered.id
      )
      SELECT * FROM covered`),
  }
}

function byRight(rows: readonly GrantRow[]): IdsByRight {
  const having = (column: 'can_edit' | 'can_review' | 'can_publish') =>
    new Set(rows.filter((row) => row[column]).map((row) => row.id))
  return { edit: having('can_edit'), review: having('can_review'), publish: having('can_publish') }
}
