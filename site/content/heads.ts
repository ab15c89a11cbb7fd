/** What search results and link previews say about the pages that have no record of their own. */

export const KOREAN_HOME_DESCRIPTION =
  '엑셀과 이메일로 흩어진 API 문서를 한곳에서 관리하고, 내부 최신본과 승인된 외부 배포본, 변경 이력과 공유 대상을 추적하세요.'

export const HOME_HEADS = {
  ko: {
    title: '쿼베인 | API 문서 공유·명세서 관리·변경 검토 플랫폼',
    description: KOREAN_HOME_DESCRIPTION,
    siteName: '쿼베인',
    inLanguage: 'ko-KR',
  },
  en: {
    title: 'Quorvane | Review, publish and share API documentation',
    description:
      'Write and import API docs, review changes, and share published versions with partners. Manage documentation, version history, Git sync and API tests in one desktop workspace.',
    siteName: 'Quorvane',
    inLanguage: 'en',
  },
}

export const SECURITY_HEAD = {
  name: '보안·고객 데이터 보호',
  headline: 'API 명세를 맡기기 전에 확인해야 할 보안 기준',
  description:
    'Quorvane이 고객 API 문서와 명세 데이터를 어떻게 다루는지, 관리형 저장소, 운영자 접근 기준, 현재 적용 중인 보호 조치와 보안 로드맵을 안내합니다.',
}

export const GIT_GUIDE_HEAD = {
  title: 'Git 문서 동기화 원리와 연동 방법 | Quorvane',
  name: 'Git 문서 동기화',
  headline: 'Git에 Push하면 내부 API 문서가 따라옵니다',
  description:
    'GitHub 또는 Bitbucket 저장소의 OpenAPI YAML·JSON을 Quorvane 내부 문서와 자동 동기화하는 원리, 권한, 설정 절차와 보안 기준을 안내합니다.',
  updatedAt: '2026-12-29',
}
