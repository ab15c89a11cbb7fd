import {
  Database,
  LockKeyhole,
  ScanSearch,
  Server,
  Share2,
  Target,
  Trash2,
  UserLock,
} from 'lucide-react'
import { OWN_AI_NOTE, SERVICE } from './service.ts'

export const SECURITY_FACTS = [
  { term: '문서 데이터', value: SERVICE.noTrainingInShort },
  { term: '공식 보안 인증', value: SERVICE.certification.state },
  { term: '운영 기준', value: '적용 중 / 준비 중 분리 공개' },
]

export const SECURITY_PRINCIPLES = [
  { icon: Target, title: '목적 외 이용 금지', description: SERVICE.purpose },
  { icon: UserLock, title: '운영자 접근 제한', description: SERVICE.operatorAccess },
  {
    icon: Share2,
    title: '외부 공유 통제',
    description:
      '작성 중인 초안과 배포본을 나누고, 공개 링크와 비밀번호 보호로 워크스페이스 밖으로 나가는 범위를 제한합니다.',
  },
  { icon: Trash2, title: '삭제 요청 대응', description: SERVICE.deletion },
]

export const SECURITY_DATA_INTRODUCTION =
  '명세에는 내부 URL, 인증 방식, 요청·응답 구조와 예시 데이터가 담길 수 있어, 일반 콘텐츠가 아닌 고객의 운영 정보로 다룹니다.'

export const SECURITY_DATA_POLICIES = [
  {
    title: '고객 문서 본문을 학습 데이터로 사용하지 않습니다',
    description: `${SERVICE.noTraining} 다만 ${OWN_AI_NOTE}`,
  },
  {
    title: '공유 문서는 고객이 정한 범위에서만 보입니다',
    description:
      '공개 링크, 받은 문서함, 비밀번호 보호 가운데 고객이 고른 방법을 따릅니다. 비밀번호는 문서를 보호하며, 링크와 워크스페이스의 이름, 만든 사람, 문서 수는 주소를 아는 사람에게 보입니다.',
  },
  {
    title: '장애와 보안 문제는 서비스 운영을 위해서만 확인합니다',
    description: SERVICE.operatorScope,
  },
]

export const SECURITY_INFRASTRUCTURE = [
  {
    icon: Server,
    title: '애플리케이션 호스팅',
    value: SERVICE.hosting,
    description: '웹 애플리케이션과 백엔드 서비스를 실행합니다.',
  },
  {
    icon: Database,
    title: '문서 데이터 저장소',
    value: SERVICE.store,
    description: '고객 API 문서와 명세 데이터를 관리형 저장소에 보관합니다.',
  },
  {
    icon: LockKeyhole,
    title: '전송 구간과 접근',
    value: `${SERVICE.transport} · 계정 · 워크스페이스`,
    description: '연결 구간과 사용자 범위로 데이터 노출을 제한합니다.',
  },
  {
    icon: ScanSearch,
    title: '감사와 위협 탐지',
    value: SERVICE.audit.state,
    description: SERVICE.audit.description,
  },
]

export const SECURITY_CURRENT_CONTROLS = [
  '계정 로그인과 워크스페이스 단위 접근',
  '역할별 메뉴와 문서 작업 권한 분리',
  `${SERVICE.hosting}에서 애플리케이션 운영`,
  `${SERVICE.store} 관리형 저장소`,
  '공개 링크 비밀번호 보호',
  '초안·검토 요청·배포 문서 분리',
  '변경 검토와 승인·반려',
  `서비스 연결 구간 ${SERVICE.transport}`,
]

export const SECURITY_FAQ = [
  {
    question: '운영자가 고객의 API 명세를 볼 수 있나요?',
    answer: `제한된 경우에만 볼 수 있습니다. ${SERVICE.operatorAccess}`,
  },
  {
    question: '입력한 API 문서가 외부 분석이나 마케팅에 쓰이나요?',
    answer: `아니요. ${SERVICE.purpose} 다만 ${OWN_AI_NOTE}`,
  },
  { question: '고객의 API 문서 데이터는 어디에 저장되나요?', answer: SERVICE.storage },
  {
    question: '공식 보안 인증을 보유하고 있나요?',
    answer: `${SERVICE.certification.statement} ${SERVICE.certification.outlook}`,
  },
]
