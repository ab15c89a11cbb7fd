/*
 * Maps the calls about categories, documents, imports, endpoint tests and git to the functions
 * that answer them. A key is the method and path template of a call, and its value gets what was
 * sent, picks out the ids, query or body, and passes them on. Reads go to the answers modules,
 * while creations, moves and settings go to the writes modules. Calls that the demo does not
 * support point to notOffered, which refuses them with NOT_OFFERED. The workspaceId is not picked
 * out by any wrapper here, as the demo has a single workspace.
 */
import type { CategoryCalls } from '../../contract/api/categories.ts'
import type { DocumentCalls } from '../../contract/api/documents.ts'
import type { EndpointTestCalls } from '../../contract/api/endpointTest.ts'
import type { GitCalls } from '../../contract/api/git.ts'
import type { ImportCalls } from '../../contract/api/imports.ts'
import * as categories from '../answers/categories.ts'
import * as documents from '../answers/documents.ts'
import { demoGitAutomationSummary } from '../answers/git.ts'
import { demoCategoryImpact, demoDocumentImpact } from '../answers/shares.ts'
import { findDemoDocument } from '../store.ts'
import { demoEndpointTestResult } from '../writes/apiTest.ts'
import * as creations from '../writes/creations.ts'
import { moveDemoCategory, moveDemoDocument } from '../writes/moves.ts'
import { type AnswersTo, notOffered } from './answersTo.ts'

/**
 * AnswersTo requires an entry for each call of the five subjects, so a call added to a contract
 * fails to compile until it is answered or set to notOffered. A function named without a wrapper
 * is handed the whole sent object. The plain PUT entries answer with the current detail and pass
 * no body on; settings and guide share one function that does take it. Deleting a document runs
 * the lookup and drops its result with void, because the call has no answer to give, and nothing
 * here takes the document out of the store.
 */
export const documentCalls: AnswersTo<
  CategoryCalls & DocumentCalls & ImportCalls & EndpointTestCalls & GitCalls
> = {
  'GET /api/workspaces/:workspaceId/categories': categories.demoCategories,
  'POST /api/workspaces/:workspaceId/categories': ({ body }) => creations.createDemoCategory(body),
  'GET /api/workspaces/:workspaceId/categories/:categoryId': ({ categoryId }) =>
    categories.demoCategoryDetail(categoryId),
  'PUT /api/workspaces/:workspaceId/categories/:categoryId': ({ categoryId }) =>
    categories.demoCategoryDetail(categoryId),
  'PUT /api/workspaces/:workspaceId/categories/:categoryId/settings': ({ categoryId, body }) =>
    creations.saveDemoCategorySettings(categoryId, body),
  'PUT /api/workspaces/:workspaceId/categories/:categoryId/guide': ({ categoryId, body }) =>
    creations.saveDemoCategorySettings(categoryId, body),
  'PUT /api/workspaces/:workspaceId/categories/:categoryId/move': ({ categoryId, body }) =>
    moveDemoCategory(categoryId, body),
  'DELETE /api/workspaces/:workspaceId/categories/:categoryId': ({ categoryId }) =>
    categories.demoCategoryDeletion(categoryId),
  'GET /api/workspaces/:workspaceId/categories/:categoryId/impact': ({ categoryId }) =>
    demoCategoryImpact(categoryId),
  'GET /api/workspaces/:workspaceId/categories/:categoryId/versions': ({ categoryId }) =>
    categories.demoCategoryVersions(categoryId),
  'GET /api/workspaces/:workspaceId/categories/:categoryId/versions/:versionId': (sent) =>
    categories.demoCategoryVersion(sent.categoryId, sent.versionId),
  'POST /api/workspaces/:workspaceId/categories/:categoryId/versions/:versionId/restore':
    notOffered,

  'GET /api/workspaces/:workspaceId/documents': ({ query }) => documents.demoDocuments(query),
  'GET /api/workspaces/:workspaceId/documents/search': ({ query }) =>
    documents.demoSearchHits(query?.query),
  'POST /api/workspaces/:workspaceId/documents': ({ body }) => creations.createDemoDocument(body),
  'GET /api/workspaces/:workspaceId/header-templates': categories.demoHeaderTemplates,
  'POST /api/workspaces/:workspaceId/header-templates': ({ body }) =>
    creations.saveDemoHeaderTemplate(body),
  'GET /api/documents/:documentId': ({ documentId }) => documents.demoDocumentDetail(documentId),
  'PUT /api/documents/:documentId': ({ documentId }) => documents.demoDocumentDetail(documentId),
  'PUT /api/documents/:documentId/move': ({ documentId, body }) =>
    moveDemoDocument(documentId, body),
  'DELETE /api/documents/:documentId': ({ documentId }) => void findDemoDocument(documentId),
  'GET /api/documents/:documentId/impact': ({ documentId }) => demoDocumentImpact(documentId),
  'GET /api/documents/:documentId/versions': ({ documentId }) =>
    documents.demoDocumentVersions(documentId),
  'GET /api/documents/:documentId/versions/:versionId': ({ documentId, versionId }) =>
    documents.findDemoVersion(documentId, versionId),
  'POST /api/documents/:documentId/versions/:versionId/restore': notOffered,

  'POST /api/workspaces/:workspaceId/imports/openapi/preview': notOffered,
  'POST /api/workspaces/:workspaceId/imports/openapi/commit': notOffered,
  'POST /api/workspaces/:workspaceId/imports/postman/preview': notOffered,
  'POST /api/workspaces/:workspaceId/imports/postman/commit': notOffered,

  'POST /api/workspaces/:workspaceId/endpoint-tests/execute': ({ body }) =>
    demoEndpointTestResult(body),

  'GET /api/workspaces/:workspaceId/git-automation': demoGitAutomationSummary,
  'GET /api/workspaces/:workspaceId/git-automation/repositories/:repositoryId/branches': notOffered,
  'DELETE /api/workspaces/:workspaceId/git-automation/repositories/:repositoryId': notOffered,
  'POST /api/workspaces/:workspaceId/git-automation/connections': notOffered,
  'POST /api/workspaces/:workspaceId/git-automation/connections/:connectionId/sync': notOffered,
  'PATCH /api/workspaces/:workspaceId/git-automation/connections/:connectionId/category':
    notOffered,
  'DELETE /api/workspaces/:workspaceId/git-automation/connections/:connectionId': notOffered,
  'GET /api/workspaces/:workspaceId/git-automation/connections/:connectionId/ai-source': notOffered,
  'POST /api/workspaces/:workspaceId/git-automation/connections/:connectionId/ai-preview':
    notOffered,
  'POST /api/workspaces/:workspaceId/git-automation/connections/:connectionId/ai-apply': notOffered,
}
