import { Braces, FileJson, type LucideIcon, Send } from 'lucide-react'
import { translate } from '../../core/language/translate.ts'
import {
  EXPORT_FORMAT_ID,
  EXPORT_FORMAT_VERSION,
} from '../../model/interchange/bundle/exportBundle.ts'
import type { ImportSourceKind } from '../../model/interchange/importSource.ts'

export interface ImportDialogTexts {
  readonly eyebrow: string
  readonly title: string
  readonly description: string
  readonly sourceHint: string
  /** What happens to documents that the workspace has already. */
  readonly rule: string
  /** What the preview will show. */
  readonly previewNote: string
  /** What the import does with what the preview shows. */
  readonly commitNote: string
  readonly placeholder: string
}

interface KindSwitchItem {
  readonly kind: ImportSourceKind
  readonly icon: LucideIcon
  readonly label: string
  readonly hint: string
}

export function importKindItems(): readonly KindSwitchItem[] {
  return [
    { kind: 'openapi', icon: Braces, label: 'OpenAPI', hint: 'Swagger / YAML' },
    { kind: 'postman', icon: Send, label: 'Postman', hint: 'Collection v2.1' },
    { kind: 'quorvane', icon: FileJson, label: 'Quorvane', hint: translate('공유함 JSON') },
  ]
}

/** As the file chooser takes them. */
export const ACCEPTED_FILES: Readonly<Record<ImportSourceKind, string>> = {
  openapi: '.json,.yaml,.yml,application/json,text/yaml,application/yaml,text/plain',
  postman: '.json,application/json,text/plain',
  quorvane: '.json,application/json,text/plain',
}

export function importDialogTexts(kind: ImportSourceKind): ImportDialogTexts {
  switch (kind) {
    case 'openapi':
      return {
        eyebrow: translate('OpenAPI 가져오기'),
        title: translate('OpenAPI / Swagger 가져오기'),
        description: translate(
          'Swagger 2.0 또는 OpenAPI 3.0 문서를 URL, 파일, 붙여넣기로 불러오면 자동 분석한 뒤 문서함으로 가져옵니다.',
        ),
        sourceHint: translate('공개 JSON/YAML URL, 파일, 붙여넣기 텍스트를 사용할 수 있습니다.'),
        rule: translate(
          '같은 메서드/경로 문서는 기본적으로 비교해 신규, 수정, 동일, 충돌 상태로 나눠 반영합니다.',
        ),
        previewNote: translate(
          '오른쪽 미리보기에는 감지된 스펙 버전, 카테고리별 문서, 같은 메서드/경로 문서의 변경 상태, 경고가 표시됩니다.',
        ),
        commitNote: translate(
          '신규 문서는 생성하고, 기존 문서 변경분은 바로 반영합니다. 동일하거나 진행 중인 수정본과 충돌하는 문서는 건너뜁니다.',
        ),
        placeholder: `openapi: 3.0.3
info:
  title: Orders API
  version: 1.0.0
paths:
  /orders/{orderId}:
    get:
      summary: ${translate('주문 상세 조회')}
      responses:
        '200':
          description: ok`,
      }
    case 'postman':
      return {
        eyebrow: translate('Postman 가져오기'),
        title: translate('Postman 컬렉션 가져오기'),
        description: translate(
          'Postman Collection v2.1 JSON을 붙여넣거나 파일로 불러오면 자동 분석한 뒤 문서함으로 가져옵니다.',
        ),
        sourceHint: translate(
          'Postman export로 내려받은 JSON 파일 또는 붙여넣기 텍스트를 사용할 수 있습니다.',
        ),
        rule: translate(
          '같은 method + endpoint 문서가 이미 있어도 새 문서로 가져올 수 있고, Postman 폴더는 카테고리 경로로 가져옵니다.',
        ),
        previewNote: translate(
          '오른쪽 미리보기에는 컬렉션 버전, 폴더별 문서, 같은 메서드/경로 문서 존재 여부, 경고가 표시됩니다.',
        ),
        commitNote: translate(
          '미리보기 결과를 기준으로 문서함에 새 문서를 생성합니다. Postman 폴더는 카테고리 경로로 함께 가져옵니다.',
        ),
        placeholder: pretty({
          info: {
            name: 'Commerce Demo Collection',
            schema: 'https://schema.getpostman.com/json/collection/v2.1.0/collection.json',
          },
          item: [],
        }),
      }
    case 'quorvane':
      return {
        eyebrow: translate('Quorvane 가져오기'),
        title: translate('Quorvane JSON 가져오기'),
        description: translate(
          '공유함에서 내보낸 Quorvane JSON을 붙여넣거나 파일로 불러오면 자동 분석한 뒤 문서함으로 가져옵니다.',
        ),
        sourceHint: translate(
          '공유함에서 내려받은 JSON 파일 또는 붙여넣기 텍스트를 사용할 수 있습니다.',
        ),
        rule: translate(
          '공유함에서 내보낸 카테고리 경로와 문서를 다시 가져올 수 있고, 이미 있는 카테고리는 현재 설정을 유지합니다.',
        ),
        previewNote: translate(
          '오른쪽 미리보기에는 가져올 카테고리 경로, 문서 목록, 기존 문서 중복 여부, 유지되는 카테고리 설정 경고가 표시됩니다.',
        ),
        commitNote: translate(
          '미리보기 결과를 기준으로 빠진 카테고리를 만들고 문서를 생성합니다. 이미 있는 카테고리는 현재 설정을 유지합니다.',
        ),
        placeholder: pretty({
          format: EXPORT_FORMAT_ID,
          version: EXPORT_FORMAT_VERSION,
          exportedAt: '2026-04-01T00:00:00.000Z',
          source: {
            type: 'DOCUMENT',
            workspaceName: 'Quorvane Demo',
            label: translate('회원 조회'),
            categoryPath: ['Member'],
            documentCount: 1,
          },
          categories: [],
          uncategorizedDocuments: [],
        }),
      }
  }
}

function pretty(value: object): string {
  return JSON.stringify(value, null, 2)
}
