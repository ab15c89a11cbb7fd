import { callout, code, codeUrl, section, steps, summaryCards, table } from './guideBlocks.ts'
import {
  COMMIT,
  OPENAPI_PATH,
  ORDER_BASE_URL,
  ORDER_ID,
  OUTBOUND_ID,
  PARTNER,
  TRACKING_NUMBER,
  WMS_BASE_URL,
} from './names.ts'

export const START_GUIDE = [
  section(
    '주문 API를 파트너에게 전달하기까지',
    'Git Push에서 시작해 검토와 배포를 거쳐 파트너 공유까지 하나의 흐름으로 이어집니다.',
  ),
  summaryCards(
    ['server', 'Git 원본', `${code(OPENAPI_PATH)} 파일이 내부 문서의 원본입니다.`],
    [
      'check',
      '변경 검토',
      `${code('deliveryWindow')} 필드와 409 오류는 외부 배포 전에 승인합니다.`,
    ],
    ['link', '파트너 공유', `승인된 v4와 공개 링크를 ${PARTNER.name}에 전달합니다.`],
  ),
  section(
    '같은 주문, 같은 커밋',
    `모든 화면이 주문 ${code(ORDER_ID)} 한 건과 Git 커밋 ${code(COMMIT)} 하나를 다룹니다.`,
  ),
  steps(
    ['동기화 결과 확인', 'Git 브랜치 화면에서 OpenAPI 동기화 결과를 확인합니다.', '자동'],
    ['변경 내용 비교', '내부 v5를 외부에 제공 중인 v4와 비교합니다.', '검토'],
    ['배포와 공유', '승인본을 배포해 직접 공유와 공개 링크를 갱신합니다.', '배포'],
  ),
  callout(
    'warning',
    '자동 동기화는 배포가 아닙니다',
    'Git 동기화는 내부 문서만 갱신합니다. 파트너가 보는 버전은 관리자가 승인한 뒤에만 바뀝니다.',
  ),
  codeUrl('주문 API 주소', ORDER_BASE_URL, '문서와 API 테스트가 같은 주소를 사용합니다.'),
  table(
    ['단계', '현재 값', '확인할 화면'],
    ['Git', COMMIT, 'Git 브랜치'],
    ['내부 변경', 'v5 검토 대기', '변경 검토'],
    ['외부 제공본', 'v4 배포 완료', '배포 문서 · 공유 현황'],
  ),
].join('')

export const CHECKLIST = [
  section(
    '주문에서 출고 결과까지',
    '주문 동기화가 출고 지시와 출고 결과 콜백으로 이어지는지 같은 orderId로 점검합니다.',
  ),
  summaryCards(
    ['list', '주문', code(ORDER_ID)],
    ['server', '출고 지시', code(OUTBOUND_ID)],
    ['check', '파트너', PARTNER.workspaceName],
  ),
  steps(
    ['주문 접수', '승인된 스키마로 주문을 접수합니다.'],
    ['출고 지시', 'WMS에 출고 지시를 생성하고 outboundId를 보관합니다.'],
    ['결과 회신', '공유받은 콜백 명세에 맞춰 운송장 번호를 회신합니다.'],
  ),
  callout(
    'production',
    '운영 반영 전 확인',
    '주문, 출고 지시, 콜백에는 반드시 같은 orderId가 들어가야 합니다.',
  ),
  codeUrl('WMS API 주소', WMS_BASE_URL),
  table(
    ['필드', '예시', '출처'],
    [code('orderId'), ORDER_ID, '주문 API'],
    [code('outboundId'), OUTBOUND_ID, 'WMS'],
    [code('trackingNo'), TRACKING_NUMBER, '출고 결과 콜백'],
  ),
].join('')
