import { SERVICE } from '../service.ts'
import { CONTACT_CHANNEL, contactParagraph, type LegalDocument } from './legalDocument.ts'

export const REFUND: LegalDocument = {
  title: '환불 및 해지 안내',
  linkLabel: '환불/해지 안내',
  badge: 'Refund',
  subtitle: '유료 서비스를 제공하게 될 때 적용할 결제, 환불과 해지의 기준을 안내합니다.',
  summary: [
    {
      label: '환불 기준',
      value: '유료 서비스를 제공하는 경우 관계 법령과 결제 전에 안내한 조건에 따라 환불',
    },
    {
      label: '해지 후 이용',
      value: '유료 서비스를 제공하는 경우 이미 결제한 기간이 끝날 때까지 이용',
    },
    { label: '정기결제', value: SERVICE.price },
    { label: '문의 채널', value: CONTACT_CHANNEL },
  ],
  sections: [
    {
      title: '1. 정기결제 방식',
      bullets: [
        SERVICE.price,
        '유료 서비스를 제공하게 되면 요금, 결제 주기와 결제일을 미리 안내하고, 동의한 회원에게만 결제합니다.',
      ],
    },
    {
      title: '2. 환불 기준',
      bullets: [
        '유료 서비스의 청약 철회와 환불은 관계 법령과 결제 전에 안내한 조건을 따릅니다.',
        '중복 결제처럼 잘못 결제된 금액은 확인한 뒤 환불합니다.',
      ],
    },
    {
      title: '3. 구독 해지',
      bullets: [
        '유료 서비스를 구독하는 회원은 언제든지 문의처로 해지를 요청할 수 있습니다.',
        '해지하면 다음 결제부터 청구하지 않으며, 이미 결제한 기간이 끝날 때까지 이용할 수 있습니다.',
        '구독 해지와 회원 탈퇴는 별개입니다. 데이터 삭제를 원하면 탈퇴를 함께 요청해 주세요.',
      ],
    },
    {
      title: '4. 결제 실패와 재시도',
      bullets: [
        '유료 서비스의 정기결제가 실패하면 회원에게 알리고 결제를 다시 시도할 수 있습니다.',
        '결제가 끝내 이루어지지 않으면 미리 알린 뒤 유료 기능의 이용을 제한할 수 있습니다.',
      ],
    },
    { title: '5. 환불·해지 문의', paragraphs: [contactParagraph('환불과 해지에 관한')] },
  ],
}
