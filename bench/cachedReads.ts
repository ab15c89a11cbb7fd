/*
 * Times repeated reads of one list, 1,000 in each of 21 rounds, with fetch replaced by a stub that
 * counts its calls. One read beforehand fills the cache outside the timing.
 */
import { listDocuments } from '../ui/core/api/documents.ts'
import { apiReadCache } from '../ui/core/http/readCache.ts'
import { median } from './support/times.ts'

const documents = Array.from({ length: 200 }, (_, index) => ({
  id: index + 1,
  title: `주문 상세 조회 ${index}`,
  documentType: 'API',
  method: 'GET',
  endpoint: `/orders/{orderId}/${index}`,
  status: 'PUBLISHED',
  categoryId: 3,
  sortOrder: index,
  pendingReviewCount: 0,
  publishedVersionNumber: 2,
  latestVersionNumber: 3,
}))

let requests = 0
globalThis.fetch = async () => {
  requests += 1
  return Response.json(documents)
}
apiReadCache.changeOwner(true)
await listDocuments(1)

const times: number[] = []
for (let round = 0; round < 21; round += 1) {
  const start = performance.now()
  for (let count = 0; count < 1_000; count += 1) await listDocuments(1)
  times.push(performance.now() - start)
}
// That first read accounts for the one request allowed. A second would mean that the times include
// more than the cache.
if (requests > 1) throw new Error(`${requests} reads went to the backend`)
console.log(`1,000 cached reads of a list of 200 documents: ${median(times).toFixed(1)} ms`)
