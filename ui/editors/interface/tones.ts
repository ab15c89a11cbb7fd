import { ArrowLeft, ArrowRight } from 'lucide-react'

export const TONES = ['request', 'response'] as const

/** The direction of a message. The sending system stands on the left in both. */
export type Tone = (typeof TONES)[number]

/** What differs between the two mapping tables; texts are Korean sources. */
export const MAPPING_TONES = {
  request: {
    /** The side that writes the message: its fields name the rows. */
    side: 'source',
    Arrow: ArrowRight,
    badge: 'Request',
    title: '요청 데이터',
    note: '보내는 항목과 받는 항목을 같은 행에서 연결합니다.',
    direction: '송신 시스템에서 수신 시스템으로 요청',
    roles: { source: '요청 전송', target: '요청 수신' },
    sideLabels: { source: '요청 송신', target: '요청 수신' },
    word: '요청',
  },
  response: {
    side: 'target',
    Arrow: ArrowLeft,
    badge: 'Response',
    title: '처리 결과 응답',
    note: '각 시스템의 응답 항목을 같은 행에서 연결합니다.',
    direction: '수신 시스템에서 송신 시스템으로 응답',
    roles: { source: '응답 수신', target: '응답 반환' },
    sideLabels: { source: '응답 수신', target: '응답 반환' },
    word: '응답',
  },
} as const satisfies Record<Tone, unknown>
