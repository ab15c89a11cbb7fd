import { Bot, FileText, type LucideIcon, Rocket, Users } from 'lucide-react'
import { GIT_INTEGRATION_GUIDE_PATH, GUIDE_ARTICLE_IDS } from '../../contract/routes/paths.ts'
import type { Question } from '../frame/Questions.tsx'
import type { SiteLink } from '../frame/SiteHeader.tsx'
import type { Picture } from '../screenshots/index.ts'
import { GUIDE_SHORT_TITLES } from './guides/shortTitles.ts'

/** The ids are those of the sections' elements. */
export const HOME_NAV_SECTIONS = [
  { id: 'for-whom', label: '이런 팀에게' },
  { id: 'features', label: '기능' },
  { id: 'download', label: '앱 다운로드' },
  { id: 'contact', label: '메일 문의' },
] as const

export const HOME_LINKS: readonly SiteLink[] = [
  ...HOME_NAV_SECTIONS.map(({ id, label }) => ({ href: `#${id}`, label })),
  { href: '/blog/', label: '블로그' },
]

export const HERO_PICTURE: Picture = {
  title: '배포 문서',
  image: 'deployment-management-screen',
  alt: '배포 버전과 업데이트 여부, 공유 기능이 함께 보이는 배포 문서 화면',
}

export const AUDIENCE_CARDS = [
  {
    title: 'API 문서를 PDF나 엑셀 파일로 만드는 팀',
    description: '파일이 늘어날 때마다 어느 것이 최신본인지부터 다시 확인합니다.',
  },
  {
    title: '문서를 이메일로 주고받는 팀',
    description: '한번 보내고 나면 누가 어떤 버전을 보고 있는지 알 수 없습니다.',
  },
  {
    title: '지난 API 변경 이력이 남지 않는 팀',
    description: '언제 왜 바뀌었는지 물으면 메일과 메신저를 처음부터 뒤집니다.',
  },
] as const

/** Before, inside and after its emphasis: the word order differs too much for the dictionary. */
export const AUDIENCE_NOTE = {
  ko: ['세 가지 문제는 모두 ', '문서가 아니라 파일을 관리하기 때문에', ' 생깁니다.'],
  en: ['These problems start ', 'when documentation becomes a pile of files', '.'],
} as const

export interface FeatureTab {
  readonly id: string
  readonly label: string
  readonly icon: LucideIcon
  readonly title: string
  readonly description: string
  readonly points: readonly [string, string, string]
  readonly link?: SiteLink
  readonly slides: readonly Picture[]
}

export const FEATURE_TABS: readonly [FeatureTab, ...FeatureTab[]] = [
  {
    id: 'write',
    label: '작성·가져오기',
    icon: FileText,
    title: '이미 가진 문서에서 바로 시작합니다.',
    description: '기존 명세를 가져오고, 요청과 응답을 정해진 구조 안에서 다듬습니다.',
    points: [
      '필드 단위로 작성하는 구조형 편집',
      'OpenAPI JSON·YAML 가져오기',
      'Postman 컬렉션 가져오기',
    ],
    slides: [
      {
        title: 'API 문서 살펴보기',
        image: 'document-workspace-screen',
        alt: '요청 URL과 헤더, 요청·응답 예제가 보이는 API 문서 화면',
      },
      {
        title: '구조형 문서 편집',
        image: 'document-editor-screen',
        alt: '본문 필드를 표에서 편집하고 예제를 옆에서 확인하는 화면',
      },
      {
        title: '변경안 작성',
        image: 'draft-workflow-screen',
        alt: '수정 내용과 검토 상태가 보이는 변경안 화면',
      },
    ],
  },
  {
    id: 'control',
    label: '버전·공유·권한',
    icon: Users,
    title: '누구에게 어떤 버전을 보냈는지 바로 압니다.',
    description: '전달한 뒤에도 대상별 버전과 수락 상태를 한 화면에서 확인합니다.',
    points: [
      '변경 전후를 비교하는 버전 이력',
      '사용자·워크스페이스·링크 공유',
      '문서마다 정하는 접근 권한',
    ],
    slides: [
      {
        title: '공유 버전 현황',
        image: 'customer-share-screen',
        alt: '받는 사람별 전달 버전과 수락 상태가 보이는 공유 버전 현황 화면',
      },
      {
        title: '문서 변경 검토',
        image: 'review-workflow-screen',
        alt: '승인하기 전에 바뀐 내용을 비교하는 변경 검토 화면',
      },
      {
        title: '공유받은 문서',
        image: 'received-documents-screen',
        alt: '파트너가 보낸 API 문서를 읽는 받은 문서 화면',
      },
    ],
  },
  {
    id: 'operate',
    label: '배포·API 테스트',
    icon: Rocket,
    title: '배포와 API 테스트를 한 흐름으로 잇습니다.',
    description: '작업 중인 내용은 안에 두고, 준비된 버전만 밖으로 내보냅니다.',
    points: [
      '내부 최신본과 배포본 분리',
      '담당자가 배포한 버전만 외부에 제공',
      '문서에서 바로 만드는 API 테스트',
    ],
    slides: [
      { ...HERO_PICTURE, title: '배포 문서 관리' },
      {
        title: '문서 기반 API 테스트',
        image: 'api-test-workspace-screen',
        alt: '문서에서 가져온 메서드와 URL, 본문으로 요청을 준비한 API 테스트 화면',
      },
    ],
  },
  {
    id: 'automate',
    label: 'Git·AI 자동화',
    icon: Bot,
    title: '코드가 바뀌면 문서도 따라갑니다.',
    description: 'Git 브랜치와 내 컴퓨터의 AI 도구를 연결해 반복되는 문서 작업을 줄입니다.',
    points: [
      'Git Push에 맞춘 문서 갱신',
      '추가 요금 없는 Codex·Claude Code 연결',
      '프로젝트 분석과 AI 채팅',
    ],
    link: { href: GIT_INTEGRATION_GUIDE_PATH, label: 'Git 연동 방법 보기' },
    slides: [
      {
        title: 'AI 도구 연결과 프로젝트 분석',
        image: 'ai-integration-screen',
        alt: 'Codex와 Claude Code를 연결하는 AI 연동 화면',
      },
      {
        title: 'Git 연동과 문서 자동 갱신',
        image: 'git-automation-screen',
        alt: '연결된 Git 브랜치와 동기화 결과가 보이는 화면',
      },
    ],
  },
]

export const HOME_FAQ_ITEMS: readonly Question[] = [
  {
    question: '이미 있는 OpenAPI나 Postman 문서로 시작할 수 있나요?',
    answer:
      '네. OpenAPI JSON·YAML 파일과 Postman 컬렉션을 가져올 수 있습니다. 문서함에 반영하기 전에 가져올 문서를 미리 확인합니다.',
  },
  {
    question: '내부 문서를 수정하면 공유한 문서도 바로 바뀌나요?',
    answer:
      '아니요. 내부 최신본과 배포본은 따로 관리됩니다. 배포 권한이 있는 담당자가 새 버전을 배포해야 공유한 문서가 바뀝니다.',
  },
  {
    question: 'AI 연동에 추가 비용이 드나요?',
    answer:
      'Quorvane이 따로 받는 AI 요금은 없습니다. 본인의 Codex 또는 Claude Code 계정을 사용하므로 해당 제공자의 요금이 적용됩니다.',
  },
]

/** Not from the topics' own records, whose texts would join the home page's script. */
export const FOOTER_GUIDE_LINKS: readonly SiteLink[] = [
  { href: '/blog/', label: '블로그 · API 문서 실무 가이드' },
  { href: '/blog/api-specification-template/', label: 'API 작성 방법' },
  { href: GIT_INTEGRATION_GUIDE_PATH, label: 'Git 연동 안내' },
  ...GUIDE_ARTICLE_IDS.map((id) => ({ href: `/guides/${id}`, label: GUIDE_SHORT_TITLES[id] })),
  { href: '/api-document-writing', label: 'API 문서 작성 툴' },
  { href: '/api-document-sharing', label: 'API 문서 공유' },
]

/** These follow the language of the page that leads to them. */
export const FOOTER_TOOL_LINKS: readonly SiteLink[] = [
  { href: '/tools/json-formatter', label: 'JSON Formatter' },
  { href: '/tools/sql-formatter', label: 'SQL Formatter' },
]

export const FOOTER_POLICY_LINKS: readonly SiteLink[] = [
  { href: '/security', label: '보안 안내' },
  { href: '/legal/terms', label: '이용약관' },
  { href: '/legal/privacy', label: '개인정보처리방침' },
  { href: '/legal/refund', label: '환불·해지 안내' },
]
