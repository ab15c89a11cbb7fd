import { expect, it } from 'vitest'
import { getApiPerformanceReport, parseServerTiming, recordTimingSample } from './timingReport.ts'

it.each([
  [
    'app;dur=12.5, sql;dur=3.1;desc=queries=4, pool;dur=0.2',
    { serverMs: 12.5, sqlMs: 3.1, sqlCount: 4, poolMs: 0.2 },
  ],
  ['app ;dur=12.5, cache;dur=1,sql;dur=2;desc="queries=11"', { sqlMs: 2, sqlCount: 11 }],
  [null, {}],
])('reads the server timing %j', (header, timing) => {
  expect(parseServerTiming(header)).toEqual(timing)
})

it('sums up the document and sharing calls by route', () => {
  const network = { source: 'network', status: 200 } as const
  for (const [id, totalMs] of [40, 10, 30, 20].entries()) {
    recordTimingSample(`/api/workspaces/${id}/documents/19/versions?a=1`, { ...network, totalMs })
  }
  recordTimingSample('/api/workspaces/1/documents/2/versions', {
    source: 'cache',
    status: 200,
    totalMs: 0,
  })
  recordTimingSample('/api/received-shared-documents?workspaceId=3', {
    ...network,
    totalMs: 1.25,
    sqlMs: 1,
  })
  for (const path of ['/api/auth/me', '/api/workspaces', '/api/workspaces/usage-summary']) {
    recordTimingSample(path, { ...network, totalMs: 1 })
  }
  expect(getApiPerformanceReport()).toMatchObject([
    {
      route: '/api/workspaces/:id/documents/:id/versions',
      requests: 4,
      cacheHits: 1,
      networkP50Ms: 20,
      networkP95Ms: 40,
      sqlP95Ms: null,
    },
    { route: '/api/received-shared-documents', networkP50Ms: 1.3, sqlP95Ms: 1 },
  ])

  for (let count = 0; count < 200; count++) {
    recordTimingSample('/api/drafts/1', { ...network, totalMs: count })
  }
  expect(getApiPerformanceReport().map(({ route, requests }) => [route, requests])).toEqual([
    ['/api/drafts/:id', 200],
  ])
})
