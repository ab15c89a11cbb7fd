import { z } from 'zod'
import { id, line, name } from '../http/input.ts'
import { gitFailure } from './failures.ts'
import type { Connection } from './queries.ts'

/** As Git lists it. What leads out of the repository is in no list, and so is never found. */
const pathInRepository = line.transform((typed) =>
  typed
    .trim()
    .replace(/^\.\/(?=.)/, '')
    .replace(/(?<=.)\/$/, ''),
)

const LONGEST_PREFIX = 500
const PREFIX = /^(\/(?!\.\.?(\/|$))[\p{L}\p{N}._~-]+)+\/?$/u

const apiPathPrefix = line.nullish().transform((sent) => {
  const prefix = sent?.trim()
  if (!prefix) return null
  if (prefix.length > LONGEST_PREFIX || !PREFIX.test(prefix)) {
    throw gitFailure('GIT_API_PATH_INVALID')
  }
  return prefix.replace(/\/$/, '')
})

type Source = Pick<Connection, 'documentSource' | 'path' | 'apiPathPrefix' | 'aiProvider'>

const common = {
  authorizationId: id,
  branchName: line,
  targetCategoryId: id.nullable().default(null),
  categoryName: name.nullable().default(null),
}

export const connectBody = z
  .discriminatedUnion('documentSource', [
    z.object({
      ...common,
      documentSource: z.literal('OPENAPI').optional(),
      openapiPath: pathInRepository,
    }),
    z.object({
      ...common,
      documentSource: z.literal('AI_CODE'),
      sourcePath: pathInRepository,
      aiProvider: z.enum(['codex', 'claude']),
      apiPathPrefix,
    }),
  ])
  .refine((sent) => (sent.targetCategoryId === null) !== (sent.categoryName === null))
  .transform((sent) => {
    const source: Source =
      sent.documentSource === 'AI_CODE'
        ? { ...sent, path: sent.sourcePath }
        : {
            documentSource: 'OPENAPI',
            path: sent.openapiPath,
            apiPathPrefix: null,
            aiProvider: null,
          }
    return {
      ...source,
      repositoryId: sent.authorizationId,
      branchName: sent.branchName.trim(),
      categoryId: sent.targetCategoryId,
      plannedCategoryName: sent.categoryName,
    }
  })

export type ConnectBody = z.infer<typeof connectBody>

export const analysisBody = z.object({
  jobId: id,
  commitSha: line,
  content: z.string(),
  baseline: z.unknown().optional(),
})

export type AnalysisBody = z.infer<typeof analysisBody>
