import {
  Bell,
  Cpu,
  FileCheck,
  FileSearch,
  FileX,
  GitMerge,
  KeyRound,
  ListChecks,
  ListOrdered,
  Send,
  ShieldCheck,
  Webhook,
} from 'lucide-react'
import { OWN_AI_NOTE, SERVICE } from './service.ts'

export const GIT_GUIDE_OPENING = {
  lead: '저장소와 브랜치를 연결하고 OpenAPI 파일이나 AI 코드 분석을 고르세요. 새 API는 문서로 추가되고, 기존 문서는 ID와 버전 이력을 그대로 이어갑니다.',
  features: ['GitHub · Bitbucket', 'YAML · JSON', 'AI 코드 분석'],
  facts: [
    { term: 'TRIGGER', value: 'branch push' },
    { term: 'SOURCE', value: 'OpenAPI / AI code' },
    { term: 'RESULT', value: 'official docs + history' },
  ],
  note: '외부에 공유한 문서는 배포 관리자가 새 버전을 배포하기 전까지 바뀌지 않습니다.',
}

export const GIT_GUIDE_SCREEN = {
  lead: '연결 카드마다 저장소, 브랜치, 파일 경로, 대상 문서, 최근 커밋과 결과가 보입니다. 실패한 작업은 원인을 확인한 뒤 다시 동기화할 수 있습니다.',
  alt: '연결된 Git 브랜치와 OpenAPI 동기화 상태를 보여 주는 Quorvane 화면',
}

export const GIT_GUIDE_PIPELINE_STEPS = [
  { icon: Webhook, title: 'Push 수신', description: SERVICE.git.webhook },
  { icon: ShieldCheck, title: '요청 검증', description: SERVICE.git.verification },
  {
    icon: FileSearch,
    title: '명세 조회',
    description: '최신 HEAD와 일치하는 커밋에서 지정한 OpenAPI 파일만 읽습니다.',
  },
  {
    icon: FileCheck,
    title: '문서 반영',
    description: '검증을 마치면 새 API와 바뀐 API를 공식 문서와 버전 이력에 반영합니다.',
  },
  {
    icon: Bell,
    title: '팀 알림',
    description: '바뀐 내용이 있을 때만 승인 알림과 반영 결과를 남깁니다.',
  },
]

export const GIT_GUIDE_RULES = [
  { icon: ListOrdered, title: '중복·역순 반영 방지', description: SERVICE.git.duplicates },
  {
    icon: ListChecks,
    title: '부분 반영 없이 전체 검증',
    description:
      '문법 오류나 외부 $ref가 있거나 같은 내용을 고치는 수정본이 진행 중이면 작업 전체를 멈춥니다.',
  },
  {
    icon: GitMerge,
    title: '메서드·경로 기준 이어쓰기',
    description:
      '기존 문서에 연결하면 HTTP 메서드와 경로가 같은 API는 문서 ID를 유지하고, 새 API만 추가합니다. 명세에서 빠진 API의 문서는 Git이 만든 뒤 아무도 고치거나 배포하지 않았을 때만 삭제합니다.',
  },
]

export const GIT_GUIDE_PREPARATIONS = [
  'Quorvane 데스크톱 앱',
  '워크스페이스 관리자 권한',
  '저장소 접근 권한',
  'OpenAPI 명세 또는 분석할 API 소스',
]

export const GIT_GUIDE_SETUP_STEPS = [
  {
    title: 'Git 메뉴에서 저장소 연결을 시작하세요',
    description:
      '데스크톱 앱에서 팀 워크스페이스를 고르고 “Git 브랜치” 메뉴의 “저장소 연결”을 누릅니다. 연결과 해제는 워크스페이스 관리자와, 관리자가 Git 권한을 준 구성원만 할 수 있습니다.',
  },
  {
    title: '저장소 URL을 입력하고 브라우저에서 인증하세요',
    description: SERVICE.git.authorization,
  },
  {
    title: '기준 브랜치와 문서 생성 방식을 선택하세요',
    description:
      'OpenAPI 파일 동기화에는 YAML·JSON 경로를, AI 코드 분석에는 소스 폴더와 Codex 또는 Claude Code를 지정합니다. /openapi/ 같은 API 경로를 정하면 외부에 공유할 API만 문서로 만듭니다.',
  },
  {
    title: '새 문서 또는 기존 문서 연결 방식을 정하세요',
    description:
      '처음 가져온다면 새 카테고리를 만들 수 있습니다. 기존 카테고리를 고르면 문서 ID와 버전 이력이 유지됩니다.',
  },
  {
    title: '최초 동기화 결과를 확인하세요',
    description:
      'OpenAPI 방식은 첫 명세를 자동으로 반영합니다. AI 방식은 커밋을 분석해 새 문서와 기존 문서를 비교하고, 적용하면 같은 문서 ID에 새 버전을 저장합니다.',
  },
]

export const GIT_GUIDE_SECURITY_LEAD = `${SERVICE.git.noClone} OpenAPI 방식은 지정한 명세를, AI 방식은 선택한 폴더의 소스를 해당 커밋에서 메모리로만 읽습니다. AI 분석에는 지정한 컴퓨터의 AI 연결을 사용합니다.`

export const GIT_GUIDE_SECURITY_NOTES = [
  {
    icon: Cpu,
    title: '방식에 맞게 처리',
    description:
      'OpenAPI는 서버가 자동으로 처리하고, AI 방식은 앱에서 분석해 적용합니다. 컴퓨터가 꺼져 있는 동안 새 커밋은 분석을 기다립니다.',
  },
  { icon: KeyRound, title: '인증정보 암호화', description: SERVICE.git.credentials },
  { icon: FileX, title: '원본 명세 비저장', description: SERVICE.git.notStored },
  {
    icon: Send,
    title: '외부 배포 분리',
    description: 'Git 동기화는 내부 문서만 갱신하며, 공유 중인 버전을 배포하지 않습니다.',
  },
]

export const GIT_GUIDE_RESULT_STATES = [
  {
    label: '자동 승인 완료',
    tone: 'success',
    explanation:
      '명세가 검증을 통과해 새 문서와 바뀐 문서를 버전 이력과 함께 반영했습니다. 연결 카드에는 “내부 문서 반영 완료”로 표시됩니다.',
  },
  {
    label: '커밋 분석 대기',
    tone: 'info',
    explanation: 'AI 방식에서 새 커밋을 찾았습니다. 앱에서 분석한 뒤 결과를 검토하고 적용하세요.',
  },
  {
    label: '최신 상태',
    tone: 'neutral',
    explanation: '명세가 기존 문서와 같아 새 버전과 알림을 만들지 않았습니다.',
  },
  {
    label: '이전 Push 건너뜀',
    tone: 'neutral',
    explanation: '더 새로운 Push가 도착해, 이전 커밋이 그 내용을 덮어쓰지 않도록 건너뛰었습니다.',
  },
  {
    label: '확인 필요',
    tone: 'danger',
    explanation:
      '파일 경로, 권한, YAML·JSON 문법, 외부 참조 또는 진행 중인 수정본과의 충돌을 확인하세요.',
  },
] as const

export const GIT_GUIDE_FAQ = [
  {
    question: 'Push하면 고객이 보는 문서도 바로 바뀌나요?',
    answer:
      '아니요. Git 동기화는 내부 공식 문서와 버전 이력을 갱신합니다. 공유한 문서는 배포 관리자가 새 버전을 배포한 뒤에 바뀝니다.',
  },
  {
    question: '저장소의 소스 코드를 전부 가져가나요?',
    answer: `아니요. OpenAPI 방식은 명세 하나를, AI 방식은 선택한 폴더의 소스만 최대 80개, 160,000자까지 읽습니다. ${OWN_AI_NOTE} ${SERVICE.git.sourcesNotStored}`,
  },
  {
    question: '여러 파일로 나눈 OpenAPI도 연결할 수 있나요?',
    answer:
      '자동 동기화는 YAML 또는 JSON 문서 하나를 기준으로 합니다. 파일 안의 참조는 지원하지만 외부 파일을 가리키는 $ref는 반영하지 않습니다.',
  },
  {
    question: '브랜치 연결을 해제하면 문서도 삭제되나요?',
    answer:
      '아니요. 카테고리, 문서와 버전 이력은 그대로 남습니다. 나중에 기존 문서에 다시 연결하면 같은 이력을 이어갑니다.',
  },
]
