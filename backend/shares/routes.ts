import { z } from 'zod'
import type { Id } from '../../contract/api/common.ts'
import type { DirectShareResult, ShareRevocation } from '../../contract/api/shares.ts'
import { countOne } from '../base/limits.ts'
import { sendWithStatus } from '../base/mail.ts'
import type { Services } from '../base/services.ts'
import type { Reader } from '../database/database.ts'
import { weighShares } from '../database/weights.ts'
import { type Membership, weighed } from '../http/access.ts'
import { email, id, ids, unread } from '../http/input.ts'
import { route } from '../http/route.ts'
import { sharer, sharingAdmin, sharingReader } from './access.ts'
import { listShares } from './queries.ts'
import { hasAccepted } from './recipient.ts'
import { revokeShares, type Shared, shareDocuments } from './rules.ts'

const documents = {
  publishedDocumentIds: ids,
  sourceType: z.enum(['DOCUMENT', 'CATEGORY']),
}

const lister = weighed(sharingReader, 'workspaceId', weighShares)

export const shareRoutes = [
  route('GET /api/workspaces/:workspaceId/shared-documents/shares', lister, (call) =>
    listShares(call.database, call),
  ),
  route(
    'POST /api/workspaces/:workspaceId/shared-documents/shares',
    sharer,
    {
      body: z.discriminatedUnion('targetType', [
        z.object({
          ...documents,
          targetType: z.literal('USER'),
          targetEmail: email,
          targetUsername: unread,
          targetWorkspaceId: unread,
        }),
        z.object({
          ...documents,
          targetType: z.literal('WORKSPACE'),
          targetWorkspaceId: id,
          targetEmail: unread,
          targetUsername: unread,
        }),
      ]),
      prepare: async (call) => {
        if (call.body.targetType !== 'WORKSPACE') return
        await limitRequests(call, call.body.targetWorkspaceId)
      },
      run: (call) => shareDocuments(call, call.body),
    },
    async ({ mailTo, ...shared }, call): Promise<DirectShareResult> => ({
      targetType: call.body.targetType,
      ...shared,
      ...(await mailRecipients(call, mailTo)),
    }),
  ),
  route('POST /api/workspaces/:workspaceId/shared-documents/shares/revoke', sharingAdmin, {
    long: true,
    body: z.object({ shareIds: ids }),
    runInPortions: async (call, inPortions): Promise<ShareRevocation> => {
      const { results, refusal } = await inPortions(call.body.shareIds, revokeShares)
      // A count alone would let the caller believe that nobody reads these documents any longer.
      if (refusal) throw refusal
      return { removedCount: results.reduce((sum, count) => sum + count, 0) }
    },
  }),
]

/** Numbers of workspaces can be guessed, and each request writes to all administrators there. */
const REQUESTS_TO_STRANGERS = { name: 'share requests', most: 20, seconds: 60 * 60 }

async function limitRequests(
  sender: Membership & { readonly database: Reader; readonly services: Services },
  targetId: Id,
) {
  if (hasAccepted(sender.database, targetId, sender.workspace.id)) return
  await countOne(sender.services.limits, REQUESTS_TO_STRANGERS, `${sender.user.id}`)
}

type MailStatus = Pick<DirectShareResult, 'mailSent' | 'mailStatusMessage'>

/** One mail that failed is told of before those that went out. */
async function mailRecipients(
  { services, user, workspace }: Membership & { readonly services: Services },
  addresses: Shared['mailTo'],
): Promise<MailStatus> {
  const sent = await Promise.all(
    addresses.map((to) => {
      const paragraphs = [
        `${user.displayName}님이 문서 공유를 요청했습니다.`,
        `${user.displayName} wants to share documents with you.`,
        `${services.url}/#/received-shared?email=${encodeURIComponent(to)}`,
      ]
      return sendWithStatus(
        { services, user },
        { to, subject: `Quorvane: ${workspace.name}`, paragraphs },
        null,
      )
    }),
  )
  const failed = sent.find(({ mailSent }) => !mailSent)
  return failed ?? sent[0] ?? { mailSent: false, mailStatusMessage: null }
}
