import { DOCUMENT_STATUSES } from '../../../../contract/api/documents.ts'
import { BODY_FORMATS, FIELD_TYPES, HTTP_METHODS } from '../../../../contract/api/rows.ts'
import { isPlainRecord } from '../../../core/isPlainRecord.ts'
import { translate } from '../../../core/language/translate.ts'
import {
  EXPORT_FORMAT_ID,
  EXPORT_FORMAT_VERSION,
  type ExportBundle,
  type ExportCategory,
  type ExportDocument,
  type ExportErrorResponse,
  type ExportField,
  type ExportHeader,
  type ExportParameter,
  type ExportSource,
  type ExportSourceType,
} from './exportBundle.ts'
import {
  fail,
  type JsonObject,
  readBoolean,
  readChoice,
  readList,
  readOptionalNumber,
  readOptionalString,
  readPathSegments,
  readRequiredNumber,
  readRequiredString,
} from './memberReaders.ts'

const SOURCE_TYPES: readonly ExportSourceType[] = ['DOCUMENT', 'CATEGORY']

/**
 * Reads the text of an own JSON export. The first thing that is wrong fails the whole file, with a
 * message for the user; members are read in the order written here.
 */
export function parseExportBundle(text: string): ExportBundle {
  const file = parseObject(text)
  if (file.format !== EXPORT_FORMAT_ID) {
    fail(translate('Quorvane 공유함 JSON 형식이 아닙니다. 공유함에서 내보낸 파일을 사용해 주세요.'))
  }
  if (file.version !== EXPORT_FORMAT_VERSION) {
    fail(translate('지원하지 않는 Quorvane JSON 버전입니다.'))
  }
  const sourceObject = objectOr(file.source, translate('내보내기 원본 정보를 읽지 못했습니다.'))
  const type = readChoice(
    sourceObject,
    'type',
    translate('내보내기 원본 타입'),
    SOURCE_TYPES,
    translate('지원하지 않는 Quorvane 원본 타입입니다.'),
  )
  const bundle: ExportBundle = {
    format: EXPORT_FORMAT_ID,
    version: EXPORT_FORMAT_VERSION,
    exportedAt: readRequiredString(file, 'exportedAt', translate('내보내기 시각')),
    source: readSource(sourceObject, type),
    categories: readList(file, 'categories', readExportCategory),
    uncategorizedDocuments: readList(file, 'uncategorizedDocuments', readExportDocument),
  }
  if (!hasDocuments(bundle)) fail(translate('가져올 문서가 없습니다.'))
  return bundle
}

function hasDocuments({ categories, uncategorizedDocuments }: ExportBundle): boolean {
  return (
    uncategorizedDocuments.length > 0 || categories.some(({ documents }) => documents.length > 0)
  )
}

function parseObject(text: string): JsonObject {
  let value: unknown
  try {
    value = JSON.parse(text)
  } catch {
    fail(translate('Quorvane JSON을 읽지 못했습니다. 올바른 JSON 파일인지 확인해 주세요.'))
  }
  return objectOr(value, translate('Quorvane JSON 형식이 아닙니다.'))
}

function objectOr(value: unknown, failureText: string): JsonObject {
  return isPlainRecord(value) ? value : fail(failureText)
}

function readSource(source: JsonObject, type: ExportSourceType): ExportSource {
  return {
    type,
    workspaceName: readRequiredString(source, 'workspaceName', translate('워크스페이스 이름')),
    label: readRequiredString(source, 'label', translate('내보내기 이름')),
    categoryPath: readPathSegments(source, 'categoryPath'),
    documentCount: readRequiredNumber(source, 'documentCount', translate('문서 수')),
  }
}

function readExportCategory(value: unknown): ExportCategory {
  const category = objectOr(value, translate('카테고리 정보를 읽지 못했습니다.'))
  return {
    path: readPathSegments(category, 'path'),
    baseUrl: readOptionalString(category, 'baseUrl'),
    guideContent: readOptionalString(category, 'guideContent'),
    headers: readList(category, 'headers', readExportHeader),
    documents: readList(category, 'documents', readExportDocument),
  }
}

function readExportDocument(value: unknown): ExportDocument {
  const document = objectOr(value, translate('문서 정보를 읽지 못했습니다.'))
  return {
    method: readChoice(
      document,
      'method',
      translate('메서드'),
      HTTP_METHODS,
      translate('지원하지 않는 HTTP 메서드입니다.'),
    ),
    status: readChoice(
      document,
      'status',
      translate('문서 상태'),
      DOCUMENT_STATUSES,
      translate('지원하지 않는 문서 상태입니다.'),
    ),
    requestBodyFormat: readChoice(
      document,
      'requestBodyFormat',
      translate('요청 본문 형식'),
      BODY_FORMATS,
      translate('지원하지 않는 요청 본문 형식입니다.'),
    ),
    responseBodyFormat: readChoice(
      document,
      'responseBodyFormat',
      translate('응답 본문 형식'),
      BODY_FORMATS,
      translate('지원하지 않는 응답 본문 형식입니다.'),
    ),
    title: readRequiredString(document, 'title', translate('문서 제목')),
    description: readOptionalString(document, 'description'),
    endpoint: readRequiredString(document, 'endpoint', translate('엔드포인트')),
    pathParameters: readList(document, 'pathParameters', readExportParameter),
    queryParameters: readList(document, 'queryParameters', readExportParameter),
    headers: readList(document, 'headers', readExportHeader),
    requestBodyRaw: readOptionalString(document, 'requestBodyRaw'),
    requestFields: readList(document, 'requestFields', readExportField),
    responseBodyRaw: readOptionalString(document, 'responseBodyRaw'),
    responseFields: readList(document, 'responseFields', readExportField),
    errorResponses: readList(document, 'errorResponses', readExportErrorResponse),
    publishedAt: readOptionalString(document, 'publishedAt'),
    versionNumber: readOptionalNumber(document, 'versionNumber'),
  }
}

function readExportParameter(value: unknown): ExportParameter {
  const row = objectOr(value, translate('파라미터 정보를 읽지 못했습니다.'))
  return {
    keyName: readRequiredString(row, 'keyName', translate('파라미터 이름')),
    dataType: readRequiredString(row, 'dataType', translate('파라미터 타입')),
    required: readBoolean(row, 'required'),
    exampleValue: readOptionalString(row, 'exampleValue'),
    defaultValue: readOptionalString(row, 'defaultValue'),
    enumValues: readOptionalString(row, 'enumValues'),
    description: readOptionalString(row, 'description'),
    sortOrder: readRequiredNumber(row, 'sortOrder', translate('파라미터 순서')),
  }
}

function readExportHeader(value: unknown): ExportHeader {
  const row = objectOr(value, translate('헤더 정보를 읽지 못했습니다.'))
  return {
    keyName: readRequiredString(row, 'keyName', translate('헤더 이름')),
    valueExample: readOptionalString(row, 'valueExample'),
    description: readOptionalString(row, 'description'),
    sortOrder: readRequiredNumber(row, 'sortOrder', translate('헤더 순서')),
  }
}

function readExportField(value: unknown): ExportField {
  const row = objectOr(value, translate('본문 필드 정보를 읽지 못했습니다.'))
  return {
    type: readChoice(
      row,
      'type',
      translate('본문 필드 타입'),
      FIELD_TYPES,
      translate('지원하지 않는 본문 필드 타입입니다.'),
    ),
    fieldName: readRequiredString(row, 'fieldName', translate('본문 필드 이름')),
    required: readBoolean(row, 'required'),
    exampleValue: readOptionalString(row, 'exampleValue'),
    defaultValue: readOptionalString(row, 'defaultValue'),
    enumValues: readOptionalString(row, 'enumValues'),
    description: readOptionalString(row, 'description'),
    length: readOptionalString(row, 'length'),
    depth: readRequiredNumber(row, 'depth', translate('본문 필드 깊이')),
    sortOrder: readRequiredNumber(row, 'sortOrder', translate('본문 필드 순서')),
  }
}

function readExportErrorResponse(value: unknown): ExportErrorResponse {
  const response = objectOr(value, translate('오류 응답 정보를 읽지 못했습니다.'))
  return {
    statusCode: readOptionalNumber(response, 'statusCode'),
    title: readOptionalString(response, 'title'),
    description: readOptionalString(response, 'description'),
    sortOrder: readRequiredNumber(response, 'sortOrder', translate('오류 응답 순서')),
    fields: readList(response, 'fields', readExportField),
    bodyRaw: readOptionalString(response, 'bodyRaw'),
  }
}
