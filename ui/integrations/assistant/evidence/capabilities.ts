import type { WorkspaceScope } from '../../../../contract/api/workspaces.ts'
import { translate } from '../../../core/language/translate.ts'
import { CONTROL_NAMES } from '../../../core/menus/controlNames.ts'

/** The ways through the interface that the tool may describe; it has never seen the screens. */
export function listUiCapabilities(scope: WorkspaceScope) {
  return [
    createUiCapability(scope),
    capability('문서 버전별 변경 확인', '문서 작업 > API 문서 > 문서 선택 > 버전 보기', [
      '문서 열기',
      '버전 보기',
      '확인할 공식 버전 선택',
      '이전 버전과 변경 내용 비교',
    ]),
    capability('Git 저장소 연결', '관리 > Git 브랜치', [
      '저장소 연결 버튼',
      'Git 저장소 URL 입력 및 인증',
      '감시할 브랜치 선택',
      '새 문서 생성 또는 기존 문서 연결 선택',
      'OpenAPI 파일 경로 입력',
      CONTROL_NAMES.connectAndSync,
    ]),
    capability('프로젝트 코드에서 API 문서 만들기', '관리 > AI 연동', [
      CONTROL_NAMES.attachProject,
      CONTROL_NAMES.draftWithAi,
      '카테고리와 중복 항목 검토',
      CONTROL_NAMES.createReviewedDocuments,
    ]),
    capability('API 오류 분석', '문서 작업 > API 테스트', [
      CONTROL_NAMES.sendTestRequest,
      '오른쪽 아래 AI 버튼',
      '최근 테스트 오류 분석',
    ]),
  ]
}

function createUiCapability(scope: WorkspaceScope) {
  const isTeam = scope === 'TEAM'
  const createNew = translate(CONTROL_NAMES.createNew)
  const addDocument = translate(CONTROL_NAMES.addUncategorizedDocument)
  return {
    id: 'create-api-document',
    feature: translate('API 문서 직접 새로 만들기'),
    defaultFor: translate(
      '코드 분석·Git 동기화·파일 가져오기를 명시하지 않은 새 API 문서 작성 요청',
    ),
    menuPath: translate('문서 작업 > API 문서 > {0} > {1} > API 명세', {
      0: createNew,
      1: addDocument,
    }),
    steps: [
      translate('API 문서 메뉴 열기'),
      translate('문서 목록 아래 {0}', { 0: createNew }),
      addDocument,
      translate('문서 유형에서 API 명세 선택'),
      translate(
        isTeam
          ? '변경안에 열린 새 문서 초안에서 문서 제목·요청 정보를 입력'
          : '상단 문서 제목과 요청 정보를 입력',
      ),
      translate('저장'),
    ],
    categoryAlternative: translate(
      '카테고리 안에 만들려면 해당 카테고리의 더보기 메뉴 > 문서 추가 > API 명세',
    ),
    ...(isTeam && {
      afterSave: translate('저장된 초안은 변경 검토에서 승인 후 공식 문서에 반영됩니다.'),
    }),
  }
}

function capability(feature: string, menuPath: string, steps: readonly string[]) {
  return {
    feature: translate(feature),
    menuPath: translate(menuPath),
    steps: steps.map((step) => translate(step)),
  }
}
