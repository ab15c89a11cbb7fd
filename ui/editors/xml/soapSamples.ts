/*
 * Builds three sample SOAP messages as XML node trees: a member lookup request, its response, and
 * a fault. Each builder passes its body and one namespace of its own to `envelope`, which adds the
 * SOAP namespace and returns a list with a single root. Below that, `xmlElement` makes the
 * elements and `leaf` those that hold only text. Descriptions go through `translate` while a tree
 * is built, so a tree keeps the language it was built in.
 */
import { translate } from '../../core/language/translate.ts'
import {
  createXmlAttribute,
  createXmlCdata,
  createXmlElement,
  createXmlNamespace,
  createXmlText,
  type XmlAttribute,
  type XmlElement,
  type XmlNamespace,
  type XmlNode,
} from '../../model/xml/xmlNode.ts'

const SOAP_ENVELOPE_NAMESPACE = 'http://schemas.xmlsoap.org/soap/envelope/'
const MEMBER_SAMPLE_NAMESPACE = 'https://api.quorvane.example/member'
const ERROR_SAMPLE_NAMESPACE = 'https://api.quorvane.example/error'

// SOAP 1.1 messages of a member lookup to start from, described in the current language.

export function buildSoapRequestSample(): XmlNode[] {
  return envelope(translate('SOAP 요청 Envelope'), memberNamespace(), [
    xmlElement('soapenv:Header', { description: translate('요청 메타데이터') }, [
      xmlElement('mem:requestMeta', {}, [
        leaf('mem:requestId', 'req-20260324-0001'),
        leaf('mem:clientId', 'sample-client'),
      ]),
    ]),
    xmlElement('soapenv:Body', { required: true, description: translate('실제 요청 본문') }, [
      xmlElement(
        'mem:memberLookupRequest',
        requiredAttribute('version', '1.0', translate('요청 포맷 버전')),
        [
          leaf('mem:memberId', 'MEM-1024', {
            required: true,
            description: translate('조회 대상 회원 ID'),
          }),
          xmlElement('mem:signature', { description: translate('요청 서명') }, [
            createXmlCdata('sha256:ab12cd34ef56'),
          ]),
        ],
      ),
    ]),
  ])
}

/**
 * Repeats the request's `req-20260324-0001` and `MEM-1024`, so that the two samples read as one
 * exchange; change them in both.
 */
export function buildSoapResponseSample(): XmlNode[] {
  return envelope(translate('SOAP 응답 Envelope'), memberNamespace(), [
    xmlElement('soapenv:Header', {}, [
      xmlElement('mem:responseMeta', {}, [leaf('mem:requestId', 'req-20260324-0001')]),
    ]),
    xmlElement('soapenv:Body', { required: true }, [
      xmlElement(
        'mem:memberLookupResponse',
        requiredAttribute('version', '1.0', translate('응답 포맷 버전')),
        [
          leaf('mem:result', 'SUCCESS', requiredAttribute('code', '200', translate('상태 코드'))),
          xmlElement('mem:member', requiredAttribute('id', 'MEM-1024', translate('회원 ID')), [
            leaf('mem:name', 'Sample Member'),
            leaf('mem:status', 'ACTIVE'),
            leaf('mem:tier', 'VIP'),
          ]),
        ],
      ),
    ]),
  ])
}

export function buildSoapFaultSample(): XmlNode[] {
  // The prefix `err` must stay equal to the one in the tags below, since nothing here checks that
  // a tag's prefix is declared.
  const namespace = xmlNamespace('err', ERROR_SAMPLE_NAMESPACE, translate('오류 응답 네임스페이스'))
  return envelope(translate('SOAP 오류 Envelope'), namespace, [
    xmlElement('soapenv:Body', { required: true }, [
      xmlElement(
        'err:errorResponse',
        requiredAttribute('status', '400', translate('오류 상태 코드')),
        [
          leaf('err:code', 'INVALID_MEMBER_ID', { required: true }),
          leaf('err:message', 'memberId is required.', { required: true }),
          leaf('err:traceId', 'trace-20260324-001'),
        ],
      ),
    ]),
  ])
}

/**
 * Makes the compiler refuse a tag without a colon, which `xmlElement` needs to find the name.
 */
type TagName = `${string}:${string}`
type Settings = Partial<Pick<XmlElement, 'description' | 'required' | 'namespaces' | 'attributes'>>

function envelope(description: string, own: XmlNamespace, children: XmlNode[]): XmlNode[] {
  // Both namespaces are declared on the root, so the elements below can use either prefix without
  // declaring it again.
  const namespaces = [
    xmlNamespace('soapenv', SOAP_ENVELOPE_NAMESPACE, translate('SOAP Envelope 네임스페이스')),
    own,
  ]
  return [xmlElement('soapenv:Envelope', { description, required: true, namespaces }, children)]
}

function memberNamespace(): XmlNamespace {
  return xmlNamespace('mem', MEMBER_SAMPLE_NAMESPACE, translate('회원 API 네임스페이스'))
}

function leaf(tag: TagName, text: string, settings: Settings = {}): XmlElement {
  return xmlElement(tag, settings, [createXmlText(text)])
}

function xmlElement(tag: TagName, settings: Settings, children: XmlNode[]): XmlElement {
  // `mem:memberId` gives the prefix `mem` and the name `memberId`. A second colon would cut the
  // name short, as only the first two pieces are taken.
  const [nsPrefix = '', name] = tag.split(':')
  // The order matters: the settings replace the defaults of a new element, and the children come
  // last.
  return { ...createXmlElement(name), nsPrefix, ...settings, children }
}

function xmlNamespace(prefix: string, uri: string, description: string): XmlNamespace {
  return { ...createXmlNamespace(), prefix, uri, description }
}

/**
 * Returns the attribute wrapped as settings, so that a call can stand where an element's settings
 * are expected. `required` here belongs to the attribute, not to the element that carries it.
 */
function requiredAttribute(
  name: string,
  value: string,
  description: string,
): { attributes: XmlAttribute[] } {
  return { attributes: [{ ...createXmlAttribute(), name, value, description, required: true }] }
}
