/**
 * What the pages promise about the operator's service, and no code can keep for him. Every page takes
 * it from here, so that no two contradict each other.
 *
 * Operator: read each line and correct what your service does not keep, before the site goes public.
 */

const HOSTING = 'AWS Lightsail'
const STORE = 'Supabase PostgreSQL'

export const SERVICE = {
  hosting: HOSTING,
  store: STORE,
  transport: 'HTTPS',
  storage: `고객 API 문서와 명세 데이터는 관리형 저장소인 ${STORE}에 보관하고, 애플리케이션은 ${HOSTING}에서 실행합니다.`,
  /** Who handles personal data for the operator. */
  processors: [
    { name: HOSTING, task: '애플리케이션 호스팅' },
    { name: STORE, task: '데이터 보관' },
    { name: '메일 발송 서비스 제공자', task: '인증·초대·공유 안내와 문의 메일 발송' },
    { name: 'Google, Supabase', task: 'Google 계정 로그인(선택한 경우)' },
    { name: 'Naver', task: '네이버 계정 로그인(선택한 경우)' },
  ],

  purpose: '고객 API 문서는 서비스 제공과 장애·보안 사고 대응에만 사용합니다.',
  noTrainingInShort: '학습·마케팅 이용 안 함',
  noTraining:
    '입력한 명세와 예시, 내부 URL, 인증 설명을 AI 학습, 마케팅, 외부 분석에 사용하지 않습니다.',
  noAdvertising: '방문 기록을 맞춤형 광고에 이용하지 않습니다.',
  noDisclosure: '법령에 근거한 요청이 있는 경우를 제외하고 개인정보를 제3자에게 제공하지 않습니다.',
  operatorAccess:
    '운영자는 장애, 고객 요청, 보안 사고처럼 꼭 필요한 경우가 아니면 문서 본문에 접근하지 않습니다.',
  operatorScope:
    '운영자는 문제 재현, 고객 요청 처리, 사고 대응에 필요한 만큼만 데이터를 확인합니다.',
  /** By hand: docs/operating.md has the steps. */
  deletion:
    '삭제나 탈퇴를 요청하면 법령에 따라 보관해야 하는 정보를 제외하고 관련 데이터를 삭제합니다.',

  audit: {
    state: '적용 범위 확대 중',
    description: '관리자 접근 기록, DB 감사, 취약점 점검을 단계적으로 더하고 있습니다.',
  },
  certification: {
    state: '현재 없음',
    statement: '현재 공개적으로 표시할 공식 보안 인증은 없습니다.',
    outlook: '외부 보안 점검과 ISMS, CSAP 요건은 고객의 도입 요구에 맞춰 검토합니다.',
  },
  hardeningPlan: [
    '고객 데이터 보호 정책과 운영자 접근 기준 문서화',
    '관리자 접근 기록과 내부 운영 절차 개선',
    '관리자 접근 기록과 DB 감사 범위 확대',
    '외부 취약점 점검 또는 모의해킹 보고서 확보',
    '기업 고객용 NDA/DPA 문서 준비',
    '공공·대기업 도입 시 ISMS, CSAP 등 인증 요건 검토',
  ],

  price: '현재 서비스는 무료로 제공하며 결제를 받지 않습니다.',
  freeStart: '무료로 시작',

  /** The backend of this repository reads local repositories only: all of this is the operator's. */
  git: {
    providers: [
      {
        name: 'GitHub',
        connection: 'GitHub App 설치 후 사용자 인증',
        permissions: 'Contents read · Metadata read',
        pushDetection: 'App의 서명된 Push 웹훅',
      },
      {
        name: 'Bitbucket',
        connection: 'OAuth Consumer 인증',
        permissions: 'Repository read · Webhook',
        pushDetection: '저장소별 HMAC 웹훅',
      },
    ],
    authorization:
      'GitHub 또는 Bitbucket 주소를 입력하면 공급자를 자동으로 알아봅니다. 저장소를 읽을 수 있는 계정으로 승인하세요.',
    webhook: '연결한 저장소의 Push 웹훅을 서버가 받습니다.',
    verification: 'HMAC-SHA256 서명, 저장소와 브랜치, 중복 전송 여부를 확인합니다.',
    queue:
      '웹훅 요청 안에서는 문서 작업을 하지 않습니다. 요청을 검증해 대기열에 넣으면 서버 작업자가 순서대로 최신 커밋만 처리합니다.',
    duplicates:
      '같은 전송과 같은 SHA의 작업은 버리고, 처리 시점에 원격 HEAD가 달라진 Push는 건너뜁니다.',
    readOnly:
      '연결에는 저장소 내용 읽기와 Push 감지 권한이 필요합니다. Quorvane은 저장소에 코드를 쓰거나 브랜치를 바꾸지 않습니다.',
    noClone: '저장소를 clone하거나 checkout하지 않습니다.',
    credentials: 'Git 인증정보와 웹훅 비밀 값은 서버 전용 키로 암호화해 저장합니다.',
    notStored:
      '원본 YAML·JSON, 웹훅 본문, 전체 diff는 데이터베이스와 파일 저장소에 남기지 않습니다.',
    sourcesNotStored: '소스와 명세는 서버의 데이터베이스, 디스크, 로그에 저장하지 않습니다.',
  },
} as const

/** Stands beside every promise about AI: that one is about the operator, not about the user's own tool. */
export const OWN_AI_NOTE =
  '사용자가 직접 실행한 AI 기능은 선택한 내용을 사용자 본인 계정의 AI 도구로 보냅니다.'
