import type { RefusalOf } from '../../../../contract/calls.ts'
import { refusalOf } from '../../../core/http/refusalOf.ts'
import { toSourceText } from '../../../core/language/translate.ts'
import { desktopErrorMessage } from '../../agent/bridgeErrors.ts'

export type GitField = 'repository' | 'branch' | 'openapiPath' | 'sourcePath' | 'apiPathPrefix'

/** Its texts go through the translator where they are shown. */
export interface GitErrorDescription {
  readonly title: string
  readonly detail: string
  /** The input that is at fault. */
  readonly field: GitField | null
  readonly hint: string
}

interface KnownFailure extends Omit<GitErrorDescription, 'detail'> {
  /** A failed job has no code, only its Korean text. */
  readonly words?: RegExp
}

export const GO_TO_FIELD_LABELS: Readonly<Record<GitField, string>> = {
  repository: '저장소 주소 확인하기',
  branch: '브랜치 확인하기',
  openapiPath: 'OpenAPI 파일 경로 확인하기',
  sourcePath: '소스 폴더 확인하기',
  apiPathPrefix: 'API 경로 확인하기',
}

type Connect = 'POST /api/workspaces/:workspaceId/git-automation/connections'

/** The first that fits holds. */
const KNOWN_FAILURES: Readonly<Record<RefusalOf<Connect>, KnownFailure>> = {
  GIT_OPENAPI_FILE_UNAVAILABLE: {
    title: 'OpenAPI 파일을 불러오지 못했습니다',
    field: 'openapiPath',
    hint: '저장소 루트 기준으로 실제 파일명을 입력하세요. openapi.yaml과 openapi.json은 서로 다른 파일입니다.',
  },
  GIT_OPENAPI_INVALID: {
    words: /OpenAPI 파일 내용|OpenAPI 문법|파일 내부 \$ref|저장소 내 OpenAPI YAML/,
    title: 'OpenAPI 파일 설정을 확인해 주세요',
    field: 'openapiPath',
    hint: '파일이 존재한다면 OpenAPI 문법, paths 구성과 참조를 수정한 뒤 같은 브랜치에 Push해 주세요.',
  },
  GIT_BRANCH_UNAVAILABLE: {
    title: '선택한 브랜치를 읽을 수 없습니다',
    field: 'branch',
    hint: '원격 저장소에 있는 브랜치를 선택하세요. PC에서만 만든 브랜치는 먼저 Push해야 합니다.',
  },
  GIT_SOURCE_FOLDER_UNAVAILABLE: {
    words: /분석할 소스 폴더/,
    title: '분석할 소스 폴더를 확인해 주세요',
    field: 'sourcePath',
    hint: '선택한 브랜치의 저장소 루트 기준 폴더 경로를 입력하세요. 예: src/routes',
  },
  GIT_API_PATH_INVALID: {
    title: '문서화할 API 경로를 확인해 주세요',
    field: 'apiPathPrefix',
    hint: '/로 시작하고 문자와 숫자로 된 경로를 입력하세요. 예: /openapi/',
  },
  GIT_PERMISSION_DENIED: {
    title: 'Git 저장소 접근 권한을 확인해 주세요',
    field: null,
    hint: '저장소 접근 권한을 다시 승인해 주세요. GitHub App을 사용하는 경우 연결할 저장소가 허용되어 있는지도 확인하세요.',
  },
  GIT_REPOSITORY_UNAVAILABLE: {
    words: /Git 저장소 URL 형식/,
    title: 'Git 저장소 주소를 확인해 주세요',
    field: 'repository',
    hint: 'GitHub 또는 Bitbucket의 저장소 주소와 접근 권한을 확인해 주세요.',
  },
}

export function describeGitError(failure: unknown): GitErrorDescription {
  const detail = desktopErrorMessage(failure)
  const korean = toSourceText(detail)
  const refused = refusalOf<Connect, KnownFailure>(failure, KNOWN_FAILURES)
  const known = Object.values(KNOWN_FAILURES).find(
    (one) => one === refused || one.words?.test(korean),
  )
  if (known) return { title: known.title, detail, field: known.field, hint: known.hint }
  return {
    title: 'Git 연결을 완료하지 못했습니다',
    detail,
    field: null,
    hint: /저장소, 브랜치 또는 OpenAPI 파일/.test(korean)
      ? '선택한 브랜치의 실제 파일명을 확인해 주세요. 예: openapi.json 또는 docs/openapi.yaml. 경로가 맞다면 저장소 읽기 권한을 확인하세요.'
      : '아래 오류 내용을 확인하고 설정을 수정한 뒤 다시 시도해 주세요.',
  }
}
